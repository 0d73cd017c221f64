/**
 * Stops the second tap of a double tap if the first one has removed, moved or relabelled what it hit: the finger
 * would activate whatever has appeared there instead, or undo what it has just done. Each document imports this
 * once, for its effect.
 */
const DOUBLE_TAP_MS = 350;
const DOUBLE_TAP_PX = 30;
const CONTROLS = 'button, a, input, select, textarea, label, [role="button"], [role="spinbutton"]';

interface Tap {
  pointerId: number;
  control: Element;
  meaning: string;
  x: number;
  y: number;
  at: number;
}

/** The fingers' last presses, newest last. On a busy phone, a second tap's press precedes the first one's click. */
let presses: Tap[] = [];
let lastTap: Tap | null = null;
let lastClickId: number | undefined;
/** When the page first showed what the last tap has done. An earlier press can't have meant that. */
let shownAt = 0;
let isLastClickStopped = false;

const controlOf = (element: Element): Element => element.closest(CONTROLS) ?? element;
const meaningOf = (control: Element): string =>
  ['aria-label', 'aria-expanded', 'aria-pressed'].map((name) => control.getAttribute(name)).join();

const isRepeated = (tap: Tap, { at, x, y }: Tap): boolean =>
  tap.at <= Math.max(at + DOUBLE_TAP_MS, shownAt) && Math.hypot(tap.x - x, tap.y - y) <= DOUBLE_TAP_PX;

function isUnchanged({ control, meaning, x, y }: Tap): boolean {
  const found = document.elementFromPoint(x, y);
  return found !== null && controlOf(found) === control && meaningOf(control) === meaning;
}

const isStray = (tap: Tap, last: Tap | null): last is Tap =>
  last !== null && isRepeated(tap, last) && !isUnchanged(last);

function onPress(event: PointerEvent): void {
  const { pointerId, pointerType, target, clientX: x, clientY: y, timeStamp: at } = event;
  if (pointerType !== 'touch' || !(target instanceof Element)) {
    presses = [];
    return;
  }
  const control = controlOf(target);
  presses = [...presses.slice(-9), { pointerId, control, meaning: meaningOf(control), x, y, at }];
}

/** A mouse's, a key's, a script's and a label's own click have no press. */
function pressOf({ detail, pointerId }: PointerEvent): Tap | undefined {
  const isByLabel = pointerId !== undefined && pointerId === lastClickId;
  if (detail === 0 || isByLabel) return undefined;
  lastClickId = pointerId;
  // Before Safari 18.2, clicks don't name their finger, and Chromium forgets it if more than ten taps are waiting.
  return presses.find((press) => press.pointerId === pointerId) ?? presses.at(-1);
}

/** A field takes the focus, and a select opens its list, before there is a click. */
function onMouseDown(event: MouseEvent): void {
  const press = presses.at(-1);
  if (press && isStray(press, lastTap)) event.preventDefault();
}

function onClick(event: PointerEvent): void {
  const tap = pressOf(event);
  isLastClickStopped = false;
  if (!tap) return;
  if (!isStray(tap, lastTap)) {
    lastTap = tap;
    shownAt = Infinity;
    requestAnimationFrame(() => {
      shownAt = performance.now();
    });
    return;
  }
  event.preventDefault();
  event.stopPropagation();
  isLastClickStopped = true;
  // The next tap is again compared with what the first one hit, or it would activate what this one didn't.
  lastTap.at = tap.at;
}

function onDoubleClick(event: MouseEvent): void {
  if (isLastClickStopped) event.stopPropagation();
}

window.addEventListener('pointerdown', onPress, true);
window.addEventListener('mousedown', onMouseDown, true);
window.addEventListener('click', onClick, true);
window.addEventListener('dblclick', onDoubleClick, true);
