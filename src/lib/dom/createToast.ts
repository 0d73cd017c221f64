import { createElement } from './createElement';

/**
 * A toast for pages without React. It has the class `visible` while it shows. Each text gets its full time: `durationMs`
 * or, for a long one, its own.
 */
export function createToast(className: string, durationMs: number) {
  const element = createElement('div', className);
  element.setAttribute('role', 'status');
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    element,
    show(text: string, forMs = durationMs): void {
      element.textContent = text;
      element.classList.add('visible');
      clearTimeout(timer);
      timer = setTimeout(() => element.classList.remove('visible'), forMs);
    },
  };
}
