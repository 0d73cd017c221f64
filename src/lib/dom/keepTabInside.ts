import { controlsIn } from './tabOrder';

/**
 * For an element that covers a part of the page, while the rest can still be tapped: the Tab key goes round in it, since
 * the focus could disappear under it. Returns a cleanup function.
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
