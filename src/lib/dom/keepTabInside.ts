import { controlsIn } from './tabOrder';

/**
 * Lets the Tab key go round in an element. Where it covers a part of a page that stays in use, the focus could otherwise
 * disappear under it. Returns a cleanup function.
 */
export function keepTabInside(element: HTMLElement): () => void {
  function onKeyDown(event: KeyboardEvent): void {
    if (event.key !== 'Tab') return;
    const controls = controlsIn(element);
    if (event.shiftKey) controls.reverse();
    const isAtStart = event.shiftKey && event.target === element;
    if (event.target !== controls.at(-1) && !isAtStart) return;
    event.preventDefault();
    controls[0]?.focus();
  }
  element.addEventListener('keydown', onKeyDown);
  return () => element.removeEventListener('keydown', onKeyDown);
}
