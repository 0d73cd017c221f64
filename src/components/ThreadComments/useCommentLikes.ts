/*
 * Keeps which of the shown comments the user has liked, and switches a like before the server
 * confirms it. `readLikes` starts a read for a list of comments; `toggleLike` waits for that read,
 * shows the new side and count, sends the change, and puts both back if that fails. Each read can
 * tell whether it is still the current one, so an answer for an earlier list changes nothing.
 */
import { useRef, useState } from 'react';
import { latestOnly } from '../../lib/latestOnly';
import { fetchLikedCommentIds, type ThreadComment, toggleCommentLike } from '../../services/commentThreads';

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
  const [likedIds, setLikedIds] = useState<ReadonlySet<string>>(new Set());
  const [reads] = useState(latestOnly);
  // The same ids as the state, but current after an await too, where `likedIds` would be that of
  // an old render.
  const liked = useRef(new Set<string>());
  const inFlight = useRef(new Set<string>());
  const reading = useRef<{ isCurrent(): boolean; done: Promise<void> } | null>(null);

  const show = (ids: Set<string>) => {
    liked.current = ids;
    setLikedIds(new Set(ids));
  };
  const mark = (commentId: string, isLiked: boolean) => {
    const ids = new Set(liked.current);
    if (isLiked) ids.add(commentId);
    else ids.delete(commentId);
    show(ids);
  };

  return {
    likedIds,

    readLikes(commentIds) {
      const isCurrent = reads.begin();
      show(new Set());
      if (!profileId) return;
      const done = fetchLikedCommentIds(profileId, commentIds).then(
        (ids) => {
          if (isCurrent()) show(ids);
        },
        (error) => console.error('[threadCommentLikeStatus]', error),
      );
      reading.current = { isCurrent, done };
    },

    async toggleLike(comment) {
      if (!profileId || !reading.current || inFlight.current.has(comment.id)) return;
      const { isCurrent, done } = reading.current;
      // A second tap on the same comment is ignored until the first one is settled.
      inFlight.current.add(comment.id);
      try {
        // Until the answer is there, the heart may show the wrong side.
        await done;
        if (!isCurrent()) return;
        const wasLiked = liked.current.has(comment.id);
        const likes = comment.likes_count ?? 0;
        mark(comment.id, !wasLiked);
        showLikes(comment.id, Math.max(0, likes + (wasLiked ? -1 : 1)));
        try {
          await toggleCommentLike(comment.id, profileId, wasLiked);
          onSaved();
        } catch (error) {
          console.error('评论点赞失败:', error);
          // After a newer `readLikes`, the old side must not be put back among the new likes.
          if (!isCurrent()) return;
          mark(comment.id, wasLiked);
          showLikes(comment.id, likes);
        }
      } finally {
        inFlight.current.delete(comment.id);
      }
    },
  };
}
