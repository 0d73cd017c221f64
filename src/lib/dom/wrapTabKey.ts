type TabEvent = Pick<KeyboardEvent, 'key' | 'shiftKey' | 'target' | 'preventDefault'> & {
  currentTarget: Element;
};

/** A container's key handler that keeps Tab and Shift+Tab inside it, from the last control to the first. */
export function wrapTabKey(event: TabEvent): void {
  if (event.key !== 'Tab') return;
  const controls = [...event.currentTarget.querySelectorAll<HTMLElement>('button:enabled, input:enabled')];
  if (event.shiftKey) controls.reverse();
  if (event.target !== controls.at(-1)) return;
  event.preventDefault();
  controls[0]?.focus();
}
