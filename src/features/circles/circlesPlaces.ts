import { userStore } from '@/lib/state/userStore';
import type { UserPost } from '@/services/social/posts';
import type { ScrollSnapshot } from '../works/scrollSnapshot';

export const ALL_TOPICS = 'all';

export type CirclesTab = 'community' | 'circles';

interface CirclesPlace {
  tab: CirclesTab;
  filters: Record<CirclesTab, string>;
  scroll: ScrollSnapshot;
  /** The feed that was last read, to be shown until the next answer. */
  feed: { scope: string; posts: UserPost[] } | null;
}

export const START: CirclesPlace = {
  tab: 'community',
  filters: { community: ALL_TOPICS, circles: ALL_TOPICS },
  scroll: { scrollTop: 0, anchorId: null, anchorOffset: 0 },
  feed: null,
};

/** Where the user has left the community page. */
export const circlesPlaces = userStore<CirclesPlace>(() => START);
