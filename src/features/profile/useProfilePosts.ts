import type { UpdatePosts } from '@/features/feed/usePostMarks';
import { noRows, type PagedRows, withFirstPage, withNextPage } from '@/lib/state/pagedRows';
import {
  fetchCollectedPosts,
  fetchLikedPosts,
  fetchOwnPosts,
  OWN_POSTS_PAGE_SIZE,
  type UserPost,
} from '@/services/social/posts';
import { useVisitState } from '@/state/visitState';

const SOURCES = { posts: fetchOwnPosts, likes: fetchLikedPosts, collections: fetchCollectedPosts };

export type PostTab = keyof typeof SOURCES;

type PostLists = Record<PostTab, PagedRows<UserPost>>;

/** The posts that a user has written, liked and collected. A post may be in several of these lists. */
export function useProfilePosts(profileId: string) {
  const [lists, setLists] = useVisitState<PostLists>(`posts:${profileId}`, () => ({
    posts: noRows(),
    likes: noRows(),
    collections: noRows(),
  }));
  const { posts, likes, collections } = lists;

  async function loadPosts(tab: PostTab, signal: AbortSignal): Promise<void> {
    const page = await SOURCES[tab](profileId);
    if (signal.aborted) return;
    // Of the others only the newest ones are shown.
    const pageSize = tab === 'posts' ? OWN_POSTS_PAGE_SIZE : Number.POSITIVE_INFINITY;
    setLists((old) => ({ ...old, [tab]: withFirstPage(old[tab], page, pageSize) }));
  }

  async function loadMorePosts(): Promise<void> {
    const offset = posts.rows.length;
    const page = await fetchOwnPosts(profileId, offset);
    setLists((old) => ({ ...old, posts: withNextPage(old.posts, page, OWN_POSTS_PAGE_SIZE, offset) }));
  }

  const updatePosts: UpdatePosts = (update) =>
    setLists((old) => ({
      posts: { ...old.posts, rows: update(old.posts.rows) },
      likes: { ...old.likes, rows: update(old.likes.rows) },
      collections: { ...old.collections, rows: update(old.collections.rows) },
    }));

  return {
    posts: { posts: posts.rows, likes: likes.rows, collections: collections.rows },
    loadPosts,
    /** Missing when all posts of the user are shown. */
    loadMorePosts: posts.hasMore ? loadMorePosts : undefined,
    updatePosts,
  };
}
