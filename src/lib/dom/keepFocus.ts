import { controlsIn, isAvailable } from './tabOrder';

/** What the page focuses itself comes first, such as a new dialog, heading or result. */
const SETTLED_MS = 100;
const TEXT_FIELDS = 'input, textarea';

/** A control, and where it stands in each element around it, from the inside out. */
interface Place {
  control: HTMLElement;
  parents: [parent: Element, index: number][];
}

export function placeOf(control: HTMLElement): Place {
  const parents: Place['parents'] = [];
  let child: Element = control;
  // When nothing below the top level is left, another page has opened.
  while (child.parentElement && !child.parentElement.matches('body, #root, #root > *')) {
    const parent: Element = child.parentElement;
    parents.push([parent, [...parent.children].indexOf(child)]);
    child = parent;
  }
  return { control, parents };
}

/** Without text fields, which would open the on-screen keyboard. */
const buttonsIn = (element: Element): HTMLElement[] =>
  controlsIn(element).filter((control) => !control.matches(TEXT_FIELDS));

/** The next control, in the closest element that has any left, or else the one before. */
function neighbourOf({ parents }: Place): HTMLElement | undefined {
  for (const [parent, index] of parents) {
    const siblings = [...parent.children];
    // One after the other, since a list can have a thousand rows.
    for (const sibling of siblings.slice(index)) {
      const [first] = buttonsIn(sibling);
      if (first) return first;
    }
    for (const sibling of siblings.slice(0, index).reverse()) {
      const last = buttonsIn(sibling).at(-1);
      if (last) return last;
    }
  }
}

/** Whether a control can't have the focus now, but is still there. */
const isResting = ({ control }: Place): boolean =>
  control.isConnected && control.matches(':disabled, [hidden], [hidden] *, [inert] *');

let lastPress: Event | null = null;
let stopWaiting = () => {};

function waitUntilUsable(place: Place): void {
  const observer = new MutationObserver(() => {
    if (isResting(place)) return;
    observer.disconnect();
    refocusIfLost(place);
  });
  observer.observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ['disabled', 'hidden', 'inert'],
  });
  stopWaiting = () => observer.disconnect();
}

/** Focuses a control as soon as it can have the focus. If it has been removed, its neighbour gets it. */
export function refocus(place: Place): void {
  stopWaiting();
  if (isResting(place)) {
    waitUntilUsable(place);
    return;
  }
  const control = isAvailable(place.control) ? place.control : neighbourOf(place);
  // Somebody who has typed before the tap counts as using the keyboard, and would see the focus on a button.
  const isHidden = lastPress instanceof PointerEvent && !control?.matches(TEXT_FIELDS);
  control?.focus({ preventScroll: true, focusVisible: isHidden ? false : undefined });
}

function refocusIfLost(place: Place): void {
  setTimeout(() => {
    if (document.activeElement === document.body) refocus(place);
  }, SETTLED_MS);
}

/** Browsers scroll a control into view that the Tab key reaches, but not out from under the bars and the player. */
function uncover({ key }: KeyboardEvent): void {
  const focused = document.activeElement;
  if (key !== 'Tab' || !focused) return;
  const { left, top, width, height } = focused.getBoundingClientRect();
  const shown = document.elementFromPoint(left + width / 2, top + height / 2);
  // What is drawn over an input, such as the knob of a slider, stands beside it.
  const control = focused.matches('input') ? focused.parentElement! : focused;
  if (shown && !control.contains(shown) && !shown.contains(control))
    focused.scrollIntoView({ block: 'center' });
}

/**
 * A control that is disabled or removed while it has the focus loses it, and screen readers their place in the page.
 * This gives it back, and keeps what the Tab key reaches in sight. Returns a cleanup function.
 */
export function keepFocus(): () => void {
  function onPress(event: PointerEvent | KeyboardEvent): void {
    const isHeld = event instanceof KeyboardEvent && event.repeat;
    if (!isHeld) lastPress = event;
    // A held Enter key would also press what gets the focus next, such as the delete button of the next row.
    else if (event.key === 'Enter' && event.target !== lastPress?.target) event.preventDefault();
  }

  function onFocusOut({ target, relatedTarget }: FocusEvent): void {
    if (relatedTarget || !(target instanceof HTMLElement) || target.tabIndex < 0) return;
    // The on-screen keyboard would open by itself, perhaps minutes after the tap that has disabled the field.
    if (lastPress instanceof PointerEvent && target.matches(TEXT_FIELDS)) return;
    const place = placeOf(target);
    if (isResting(place)) refocusIfLost(place);
    // A removed control is still there. One that has lost the focus to a tap beside it stays.
    else setTimeout(() => isAvailable(target) || refocusIfLost(place));
  }
  document.addEventListener('pointerdown', onPress, true);
  document.addEventListener('keydown', onPress, true);
  document.addEventListener('focusout', onFocusOut);
  document.addEventListener('keyup', uncover);
  return () => {
    document.removeEventListener('pointerdown', onPress, true);
    document.removeEventListener('keydown', onPress, true);
    document.removeEventListener('focusout', onFocusOut);
    document.removeEventListener('keyup', uncover);
  };
}
