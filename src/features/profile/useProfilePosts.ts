import { type UpdatePosts, usePostMarks } from '@/features/feed/usePostMarks';
import { noRows, type PagedRows, withFirstPage, withNextPage } from '@/lib/state/pagedRows';
import {
  fetchCollectedPosts,
  fetchLikedPosts,
  fetchOwnPosts,
  PROFILE_PAGE_SIZE,
  type UserPost,
} from '@/services/social/posts';
import { useVisitState } from '@/state/visitState';

const SOURCES = {
  posts: fetchOwnPosts,
  likes: (profileId: string, offset?: number) => fetchLikedPosts(profileId, PROFILE_PAGE_SIZE, offset),
  collections: (profileId: string, offset?: number) =>
    fetchCollectedPosts(profileId, PROFILE_PAGE_SIZE, offset),
};

export type PostTab = keyof typeof SOURCES;

type PostLists = Record<PostTab, PagedRows<UserPost>>;

/**
 * The posts that a user has written, liked and collected. A post may be in several of these lists. `shownTab` is the
 * one on the screen, if any.
 */
export function useProfilePosts(profileId: string, shownTab: PostTab | null) {
  const [lists, setLists] = useVisitState<PostLists>(`posts:${profileId}`, () => ({
    posts: noRows(),
    likes: noRows(),
    collections: noRows(),
  }));
  const { posts, likes, collections } = lists;

  async function loadPosts(tab: PostTab, signal: AbortSignal): Promise<void> {
    const page = await marks.readPosts(() => SOURCES[tab](profileId));
    if (signal.aborted) return;
    setLists((old) => ({ ...old, [tab]: withFirstPage(old[tab], page, PROFILE_PAGE_SIZE) }));
  }

  async function loadMore(tab: PostTab): Promise<void> {
    const offset = lists[tab].rows.length;
    const page = await SOURCES[tab](profileId, offset);
    setLists((old) => ({ ...old, [tab]: withNextPage(old[tab], page, PROFILE_PAGE_SIZE, offset) }));
  }

  const updatePosts: UpdatePosts = (update) =>
    setLists((old) => ({
      posts: { ...old.posts, rows: update(old.posts.rows) },
      likes: { ...old.likes, rows: update(old.likes.rows) },
      collections: { ...old.collections, rows: update(old.collections.rows) },
    }));
  const marks = usePostMarks(shownTab ? lists[shownTab].rows : [], updatePosts);

  return {
    posts: { posts: posts.rows, likes: likes.rows, collections: collections.rows },
    loadPosts,
    /** Returns undefined when all posts of the tab are shown. */
    moreOf: (tab: PostTab) => (lists[tab].hasMore ? () => loadMore(tab) : undefined),
    /** The viewer's own likes and collections among the shown posts. */
    marks,
    updatePosts,
  };
}
