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
