import { useEffect } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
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
}

/** Applies a change to every list of posts that the page holds. */
export type UpdatePosts = (update: (posts: UserPost[]) => UserPost[]) => void;

type Counter = 'likes_count' | 'collections_count';

/** A post that was read without the counter stays without it. */
function withCount(post: UserPost, counter: Counter, change: number): UserPost {
  const count = post[counter];
  return count === undefined ? post : { ...post, [counter]: count + change };
}

/** The viewer's likes and collections among the posts. A tap shows at once; a failure silently takes it back. */
export function usePostMarks(posts: readonly UserPost[], updatePosts: UpdatePosts): PostMarks {
  const profileId = useAuth().profile?.id;
  const likes = useOptimisticSet();
  const collections = useOptimisticSet();
  const sets = useLatest({ likes, collections });
  const postIds = posts.map((post) => post.id).join();
  const reads = useLatestOnly();

  useEffect(() => {
    const isCurrent = reads.begin();
    const ids = profileId && postIds ? postIds.split(',') : [];
    void fetchPostInteractionStatus(profileId ?? '', ids).then(({ likedIds, collectedIds }) => {
      if (!isCurrent()) return;
      sets.current.likes.replace(likedIds);
      sets.current.collections.replace(collectedIds);
    });
  }, [profileId, postIds, reads, sets]);

  const toggler =
    (marks: typeof likes, counter: Counter, save: typeof togglePostLike) => (postId: string) => {
      if (!profileId) return;
      const change = marks.marked.has(postId) ? -1 : 1;
      const count = (by: number) =>
        updatePosts((list) => list.map((post) => (post.id === postId ? withCount(post, counter, by) : post)));
      void marks.toggle(
        postId,
        async (isMarked) => {
          count(change);
          await save(postId, profileId, !isMarked);
        },
        () => count(-change),
      );
    };

  return {
    likedIds: likes.marked,
    collectedIds: collections.marked,
    toggleLike: toggler(likes, 'likes_count', togglePostLike),
    toggleCollection: toggler(collections, 'collections_count', togglePostCollection),
  };
}
