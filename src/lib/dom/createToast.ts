import { createElement } from './createElement';

/** A toast for pages without React. It has the class `visible` while it shows; each text gets its full time. */
export function createToast(className: string, durationMs: number) {
  const element = createElement('div', className);
  element.setAttribute('role', 'status');
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    element,
    show(text: string): void {
      element.textContent = text;
      element.classList.add('visible');
      clearTimeout(timer);
      timer = setTimeout(() => element.classList.remove('visible'), durationMs);
    },
  };
}
