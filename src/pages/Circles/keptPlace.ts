import { userStore } from '@/lib/state/userStore';
import type { CirclesTab } from './IntroQuote';

export const ALL_TOPICS = 'all';

export interface CirclesPlace {
  /** The key of the history entry: other visits to the page start from the top. */
  visit: string;
  tab: CirclesTab;
  filters: Record<CirclesTab, string>;
  scrollTop: number;
}

export const START: CirclesPlace = {
  visit: '',
  tab: 'community',
  filters: { community: ALL_TOPICS, circles: ALL_TOPICS },
  scrollTop: 0,
};

/** The user's last position in the lists, which is restored on return. */
export const circlesPlaces = userStore<CirclesPlace>(() => START);

/**
 * Scrolls to `top` as soon as the growing content reaches so far, unless the user begins to scroll. Returns a
 * cleanup function.
 */
export function scrollWhenGrown(page: HTMLElement, top: number): () => void {
  const observer = new ResizeObserver(() => {
    page.scrollTop = top;
    if (page.scrollTop >= top - 1) stop();
  });
  const stop = () => {
    observer.disconnect();
    page.removeEventListener('pointerdown', stop);
    page.removeEventListener('wheel', stop);
  };
  if (top > 0) {
    for (const part of page.children) observer.observe(part);
    page.addEventListener('pointerdown', stop);
    page.addEventListener('wheel', stop, { passive: true });
  }
  return stop;
}
