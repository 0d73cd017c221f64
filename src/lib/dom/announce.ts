import { createElement } from './createElement';

/** Screen readers only notice a text that is added to a region which they know already. */
const NOTICED_AFTER_MS = 100;
const KEPT_MS = 5000;

let region: HTMLElement | null = null;

/** Lets screen readers say a result that the screen shows without a text. A toast needs nothing more. */
export function announce(text: string): void {
  if (!region) {
    region = createElement('div', 'sr-only announcements');
    region.ariaLive = 'polite';
    document.body.append(region);
  }
  const message = createElement('p', '', text);
  setTimeout(() => region?.append(message), NOTICED_AFTER_MS);
  setTimeout(() => message.remove(), KEPT_MS);
}
