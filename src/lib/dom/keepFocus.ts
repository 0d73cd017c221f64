import { controlsIn, isAvailable } from './tabOrder';

/** What the page focuses itself comes first, such as a new dialog, heading or result. */
const SETTLED_MS = 100;

/** A control, and where it stands in each element around it, from the inside out. */
interface Place {
  control: HTMLElement;
  parents: [parent: Element, index: number][];
}

export function placeOf(control: HTMLElement): Place {
  const parents: Place['parents'] = [];
  let child: Element = control;
  // When nothing below the top level is left, another page has opened.
  while (child.parentElement && !child.parentElement.matches('body, body > *, #root > *')) {
    const parent: Element = child.parentElement;
    parents.push([parent, [...parent.children].indexOf(child)]);
    child = parent;
  }
  return { control, parents };
}

/** The next control, in the closest element that has any left, or else the one before. */
function neighbourOf({ parents }: Place): HTMLElement | undefined {
  for (const [parent, index] of parents) {
    const controls = controlsIn(parent).filter((control) => !control.matches('input, textarea'));
    const next = parent.children[index];
    const isNext = (control: Element) =>
      next && !(next.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_PRECEDING);
    if (controls.length > 0) return controls.find(isNext) ?? controls.at(-1);
  }
}

const isDisabled = ({ control }: Place): boolean => control.isConnected && control.matches(':disabled');

let stopWaiting = () => {};

function waitUntilEnabled(place: Place): void {
  const observer = new MutationObserver(() => {
    if (isDisabled(place)) return;
    observer.disconnect();
    refocusIfLost(place);
  });
  observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] });
  stopWaiting = () => observer.disconnect();
}

/** Focuses a control again, as soon as it is enabled. If it has been removed, its neighbour gets the focus. */
export function refocus(place: Place): void {
  stopWaiting();
  if (isDisabled(place)) waitUntilEnabled(place);
  else (isAvailable(place.control) ? place.control : neighbourOf(place))?.focus({ preventScroll: true });
}

function refocusIfLost(place: Place): void {
  setTimeout(() => {
    if (document.activeElement === document.body) refocus(place);
  }, SETTLED_MS);
}

/**
 * A control that is disabled or removed while it has the focus loses it, and screen readers their place in the page.
 * This gives it back. Returns a cleanup function.
 */
export function keepFocus(): () => void {
  function onFocusOut({ target, relatedTarget }: FocusEvent): void {
    if (relatedTarget || !(target instanceof HTMLElement) || target.tabIndex < 0) return;
    const place = placeOf(target);
    if (isDisabled(place)) refocusIfLost(place);
    // A removed control is still there. One that has lost the focus to a tap beside it stays.
    else setTimeout(() => isAvailable(target) || refocusIfLost(place));
  }
  document.addEventListener('focusout', onFocusOut);
  return () => document.removeEventListener('focusout', onFocusOut);
}
