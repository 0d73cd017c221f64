/**
 * Moves the focus to an element that needn't be a control, such as a heading or a dialog. Screen readers read it out,
 * and the next Tab goes to the first control after its start.
 */
export function focusContainer(element: HTMLElement): void {
  if (element.tabIndex < 0) element.tabIndex = -1;
  element.focus({ preventScroll: true });
}

/** The same for what has appeared by itself, which mustn't interrupt somebody who is typing. Serves as a `ref`, too. */
export function focusArrival(element: HTMLElement | null): void {
  if (element && !document.activeElement?.matches('input, textarea')) focusContainer(element);
}
