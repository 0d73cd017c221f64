import { useRef, useState } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';
import { useOptimisticSet } from '@/lib/react/useOptimisticSet';
import {
  fetchLikedCommentIds,
  type ThreadComment,
  toggleCommentLike,
} from '@/services/social/commentThreads';

export interface CommentLikes {
  likedIds: ReadonlySet<string>;
  /** Asks which of the comments the user has liked; earlier ones are forgotten. */
  readLikes(commentIds: string[]): void;
  toggleLike(comment: ThreadComment): Promise<void>;
}

/** The user's likes on the shown comments. `showLikes` puts another number of likes at a comment. */
export function useCommentLikes(
  profileId: string | undefined,
  showLikes: (commentId: string, likes: number) => void,
  onSaved: () => void,
): CommentLikes {
  const likes = useOptimisticSet();
  const [reads] = useState(latestOnly);
  const waiting = useRef(new Set<string>());
  const reading = useRef<{ isCurrent(): boolean; done: Promise<void> } | null>(null);

  return {
    likedIds: likes.marked,

    readLikes(commentIds) {
      const isCurrent = reads.begin();
      likes.replace([]);
      if (!profileId) return;
      const done = fetchLikedCommentIds(profileId, commentIds).then(
        (ids) => {
          if (isCurrent()) likes.replace(ids);
        },
        (error) => console.error('[threadCommentLikeStatus]', error),
      );
      reading.current = { isCurrent, done };
    },

    async toggleLike(comment) {
      if (!profileId || !reading.current || waiting.current.has(comment.id)) return;
      const { isCurrent, done } = reading.current;
      // Until the answer is there, the heart may show the wrong side.
      waiting.current.add(comment.id);
      await done;
      waiting.current.delete(comment.id);
      if (!isCurrent()) return;
      const count = comment.likes_count ?? 0;
      await likes.toggle(
        comment.id,
        async (isLiked) => {
          showLikes(comment.id, Math.max(0, count + (isLiked ? 1 : -1)));
          await toggleCommentLike(comment.id, profileId, !isLiked);
          onSaved();
        },
        (error) => {
          console.error('评论点赞失败:', error);
          if (isCurrent()) showLikes(comment.id, count);
        },
      );
    },
  };
}
