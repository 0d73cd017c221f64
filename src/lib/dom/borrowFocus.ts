import { focusContainer } from './focusContainer';
import { placeOf, refocus } from './keepFocus';

/**
 * Moves the focus into an element that has opened, unless one of its fields has taken it already. Returns a function
 * that gives it back to where it was before.
 */
export function borrowFocus(opened: HTMLElement, before = document.activeElement): () => void {
  const focused = document.activeElement;
  const isInside = opened.contains(focused);
  if (!isInside) focusContent(opened);
  const origin = isInside ? before : focused;
  const place = origin instanceof HTMLElement && placeOf(origin);
  return () => {
    // An element that has received the focus meanwhile, such as the next dialog, keeps it.
    const left = document.activeElement;
    const isFree = !left || left === document.body || opened.contains(left);
    if (isFree && place) refocus(place);
  };
}

/** Focuses the dialog itself, so that screen readers begin with its title. */
function focusContent(opened: HTMLElement): void {
  const inner = opened.role ? null : opened.querySelector<HTMLElement>('[role$="dialog"]');
  const dialog = inner ?? opened;
  focusContainer(dialog);
  // A dialog without a box of its own can't have the focus.
  if (document.activeElement !== dialog) opened.querySelector('button')?.focus({ preventScroll: true });
}
