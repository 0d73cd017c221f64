/** Whether an element is on the page, enabled and rendered. */
export const isAvailable = (element: Element): boolean =>
  !element.matches(':disabled, [inert] *') && element.getClientRects().length > 0;

/** The controls that the Tab key reaches in an element or that it is, in the order of the document. */
export const controlsIn = (element: Element): HTMLElement[] =>
  [element as HTMLElement, ...element.querySelectorAll<HTMLElement>('*')].filter(
    (control) => control.tabIndex >= 0 && isAvailable(control),
  );
