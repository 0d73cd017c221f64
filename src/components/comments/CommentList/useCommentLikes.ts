import { useRef, useState } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';
import { useOptimisticSet } from '@/lib/react/useOptimisticSet';
import type { ListedComment } from './comments';

export interface CommentLikes {
  likedIds: ReadonlySet<string>;
  /** Loads which of these comments the user has liked, and forgets the earlier ones. */
  readLikes(commentIds: string[]): void;
  toggleLike(comment: ListedComment): Promise<void>;
}

export interface CommentLikesOptions {
  profileId: string | undefined;
  fetchLiked(profileId: string, commentIds: string[]): Promise<Iterable<string>>;
  saveToggle(commentId: string, profileId: string, wasLiked: boolean): Promise<unknown>;
  /** Shows another number of likes for a comment. */
  showLikes(commentId: string, likes: number): void;
  onSaved(): void;
  onReadFailure(error: unknown): void;
  onSaveFailure(error: unknown): void;
}

/** The user's likes on the shown comments. */
export function useCommentLikes({
  profileId,
  fetchLiked,
  saveToggle,
  showLikes,
  onSaved,
  onReadFailure,
  onSaveFailure,
}: CommentLikesOptions): CommentLikes {
  const likes = useOptimisticSet();
  const [reads] = useState(latestOnly);
  /**
   * The state of the shown page. A like that is saved while the page's likes are being read is
   * newer than the answer.
   */
  const shown = useRef<{ isCurrent(): boolean; saved: Map<string, boolean> } | null>(null);

  return {
    likedIds: likes.marked,

    readLikes(commentIds) {
      const isCurrent = reads.begin();
      likes.replace([]);
      if (!profileId) return;
      const saved = new Map<string, boolean>();
      shown.current = { isCurrent, saved };
      fetchLiked(profileId, commentIds).then((ids) => {
        if (isCurrent()) likes.replace([...ids, ...saved.keys()].filter((id) => saved.get(id) ?? true));
      }, onReadFailure);
    },

    async toggleLike(comment) {
      if (!profileId || !shown.current) return;
      const { isCurrent, saved } = shown.current;
      const count = comment.likes_count ?? 0;
      await likes.toggle(
        comment.id,
        async (isLiked) => {
          showLikes(comment.id, Math.max(0, count + (isLiked ? 1 : -1)));
          await saveToggle(comment.id, profileId, !isLiked);
          saved.set(comment.id, isLiked);
          onSaved();
        },
        (error) => {
          onSaveFailure(error);
          if (isCurrent()) showLikes(comment.id, count);
        },
      );
    },
  };
}
