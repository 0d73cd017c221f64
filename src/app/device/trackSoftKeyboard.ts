const INPUT_ACTIVE = 'input-active';
const KEYBOARD_OPEN = 'keyboard-open';
/** The keyboard takes this long to slide in after a field gets the focus. */
const SLIDE_IN_MS = 260;

interface Heights {
  window: number;
  /** Null where the platform only reports the window's height. */
  visual: { height: number; offsetTop: number } | null;
  /** The greatest height measured so far. */
  baseline: number;
}

/** The keyboard covers the page without resizing it, or it shrinks the window; this detects both. */
function isKeyboardOpen({ window: windowHeight, visual, baseline }: Heights): boolean {
  const lost = baseline - (visual?.height ?? windowHeight);
  const covered = visual ? windowHeight - visual.height - visual.offsetTop : lost;
  return covered > 100 || lost > 120;
}

const isTextField = (target: unknown): boolean =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;

export const clearKeyboardClasses = (): void =>
  document.documentElement.classList.remove(INPUT_ACTIVE, KEYBOARD_OPEN);

/**
 * Maintains the root classes that say whether a text field has the focus and whether the
 * on-screen keyboard is open.
 */
export function trackSoftKeyboard(): () => void {
  const { classList } = document.documentElement;
  const { visualViewport } = window;
  const currentHeight = () => visualViewport?.height ?? window.innerHeight;
  let baseline = currentHeight();
  let frame = 0;
  const timers = new Set<ReturnType<typeof setTimeout>>();

  const later = (task: () => void, delayMs: number) => {
    const timer = setTimeout(() => {
      timers.delete(timer);
      task();
    }, delayMs);
    timers.add(timer);
  };
  const update = () => {
    baseline = Math.max(baseline, currentHeight());
    const isOpen =
      isTextField(document.activeElement) &&
      isKeyboardOpen({ window: window.innerHeight, visual: visualViewport, baseline });
    classList.toggle(KEYBOARD_OPEN, isOpen);
  };
  const onFocusIn = ({ target }: FocusEvent) => {
    if (!isTextField(target)) return;
    classList.add(INPUT_ACTIVE);
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(update);
    later(update, SLIDE_IN_MS);
  };
  const onFocusOut = ({ target }: FocusEvent) => {
    if (!isTextField(target)) return;
    // Only after the event is it known which element has the focus.
    later(() => (isTextField(document.activeElement) ? update() : clearKeyboardClasses()), 0);
  };

  document.addEventListener('focusin', onFocusIn);
  document.addEventListener('focusout', onFocusOut);
  window.addEventListener('resize', update);
  visualViewport?.addEventListener('resize', update);
  visualViewport?.addEventListener('scroll', update);
  return () => {
    document.removeEventListener('focusin', onFocusIn);
    document.removeEventListener('focusout', onFocusOut);
    window.removeEventListener('resize', update);
    visualViewport?.removeEventListener('resize', update);
    visualViewport?.removeEventListener('scroll', update);
    cancelAnimationFrame(frame);
    for (const timer of timers) clearTimeout(timer);
    clearKeyboardClasses();
  };
}
