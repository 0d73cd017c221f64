import { useMemo, useRef } from 'react';
import { within } from '@/lib/async/timeLimit';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useOptimisticSet } from '@/lib/react/useOptimisticSet';
import {
  fetchPostInteractionStatus,
  togglePostCollection,
  togglePostLike,
} from '@/services/social/postMarks';
import type { UserPost } from '@/services/social/posts';
import { useAuth } from '@/state/auth';

export interface PostMarks {
  likedIds: ReadonlySet<string>;
  collectedIds: ReadonlySet<string>;
  toggleLike(postId: string): void;
  toggleCollection(postId: string): void;
  /**
   * Reads the posts, and the marks that were made on other devices. If a tap is being saved meanwhile, its count may
   * be missing, and the posts are read again.
   */
  readPosts(read: () => Promise<UserPost[]>): Promise<UserPost[]>;
}

/** Applies a change to every list of posts on the page. */
export type UpdatePosts = (update: (posts: UserPost[]) => UserPost[]) => void;

/** A tap whose answer doesn't come must not hold up the page. */
const LONGEST_WAIT_MS = 10_000;

type Counter = 'likes_count' | 'collections_count';

/** A post without the counter stays without it. */
function withCount(post: UserPost, counter: Counter, change: number): UserPost {
  const count = post[counter];
  return count === undefined ? post : { ...post, [counter]: count + change };
}

/**
 * The viewer's likes and collections among the posts. A tap shows at once, and is reverted without a
 * message if saving fails.
 */
export function usePostMarks(posts: readonly UserPost[], updatePosts: UpdatePosts): PostMarks {
  const profileId = useAuth().profile?.id;
  const likes = useOptimisticSet();
  const collections = useOptimisticSet();
  const latest = useLatest({ likes, collections, updatePosts });
  const saves = useRef<Promise<unknown>>(Promise.resolve());
  const postIds = posts.map((post) => post.id).join();

  const markLoad = useLatestLoad(profileId && postIds ? `${profileId}:${postIds}` : null, async (signal) => {
    const { likedIds, collectedIds } = await fetchPostInteractionStatus(profileId!, postIds.split(','));
    if (signal.aborted) return;
    likes.replace(likedIds, likes.marked);
    collections.replace(collectedIds, collections.marked);
  });

  // The functions keep their identity, so that a tap renders only its own card.
  const toggles = useMemo(() => {
    const toggler = (kind: 'likes' | 'collections', save: typeof togglePostLike) => (postId: string) => {
      if (!profileId) return;
      const { [kind]: marks, updatePosts } = latest.current;
      const change = marks.marked.has(postId) ? -1 : 1;
      const count = (by: number) =>
        updatePosts((list) =>
          list.map((post) => (post.id === postId ? withCount(post, `${kind}_count`, by) : post)),
        );
      const saving = marks.toggle(
        postId,
        async (isMarked) => {
          count(change);
          await save(postId, profileId, !isMarked);
        },
        () => count(-change),
      );
      saves.current = Promise.all([saves.current, saving]);
    };
    return {
      toggleLike: toggler('likes', togglePostLike),
      toggleCollection: toggler('collections', togglePostCollection),
    };
  }, [profileId, latest]);

  async function readPosts(read: () => Promise<UserPost[]>): Promise<UserPost[]> {
    const earlierSaves = saves.current;
    await within(LONGEST_WAIT_MS, earlierSaves, () => {});
    const list = await read();
    if (saves.current !== earlierSaves) return readPosts(read);
    void markLoad.reload({ silent: true });
    return list;
  }

  return { likedIds: likes.marked, collectedIds: collections.marked, ...toggles, readPosts };
}
