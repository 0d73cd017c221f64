import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useCommentDraft } from '@/components/comments/CommentInputBar/useCommentDraft';
import { type ListedComment, withLikes, withReply } from '@/components/comments/CommentList/comments';
import { useCommentLikes } from '@/components/comments/CommentList/useCommentLikes';
import { useLatest } from '@/lib/react/useLatest';
import { useOnWake } from '@/lib/react/useOnWake';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { errorText } from '@/services/api/errorText';
import { isRefusal } from '@/services/api/failures';
import { collectCommentIds } from '@/services/social/commentThreads';
import {
  createPostComment,
  fetchCommentLikeStatus,
  fetchPostComments,
  togglePostCommentLike,
} from '@/services/social/postComments';
import { isPostVisible, type UserPost } from '@/services/social/posts';
import { useAuth } from '@/state/auth';
import { PREVIEW_FROM_COMMENTS } from './bestComment';

/** The comments of one card. They are loaded once, for the preview or when the panel is first opened. */
export function usePostComments(post: UserPost) {
  const { t } = useTranslation('social');
  const { profile } = useAuth();
  const [comments, setComments] = useState<ListedComment[]>([]);
  const [loadState, setLoadState] = useState<'none' | 'loading' | 'failed' | 'loaded'>('none');
  const [storedCount, setStoredCount] = useState(post.comments_count);
  const [count, setCount] = useState(storedCount);
  // The post has been read again.
  if (storedCount !== post.comments_count) {
    setStoredCount(post.comments_count);
    setCount(post.comments_count);
  }
  const [isOpen, setOpen] = useState(false);
  const [wasOpened, setOpened] = useState(false);
  const [error, setError] = useState('');
  const [expandedIds, setExpandedIds] = useState<ReadonlySet<string>>(new Set());
  const draft = useCommentDraft(`post:${post.id}`);
  const { replyTarget, setReplyTarget } = draft;
  const runningLoad = useRef<Promise<void> | null>(null);

  const likes = useCommentLikes({
    profileId: profile?.id,
    fetchLiked: fetchCommentLikeStatus,
    saveToggle: togglePostCommentLike,
    showLikes: (commentId, total) => setComments((roots) => withLikes(roots, commentId, total)),
    onSaved: () => setError(''),
    onReadFailure: (failure) => console.error('[commentLikeStatus]', failure),
    onSaveFailure: (failure) => setError(`点赞失败: ${errorText(failure, '未知错误')}`),
  });
  const expand = (rootId: string) => setExpandedIds((ids) => new Set(ids).add(rootId));

  /**
   * Concurrent calls share one request, so that a second answer can't overwrite comments
   * written after the first.
   */
  function load(): Promise<void> {
    runningLoad.current ??= fetchPostComments(post.id)
      .then(
        (roots) => {
          // Comments that were written meanwhile may be missing in the answer.
          const isMissing = ({ id }: ListedComment) => roots.every((root) => root.id !== id);
          setComments((shown) => [...roots, ...shown.filter(isMissing)]);
          setLoadState('loaded');
          likes.readLikes(collectCommentIds(roots));
        },
        (failure) => {
          console.error('加载评论失败:', failure);
          setLoadState('failed');
          // Comments that the user writes from now on can still be liked.
          likes.readLikes([]);
        },
      )
      .finally(() => {
        runningLoad.current = null;
      });
    setLoadState('loading');
    return runningLoad.current;
  }

  const latestLoad = useLatest(load);
  const hasPreview = post.comments_count >= PREVIEW_FROM_COMMENTS;
  useEffect(() => {
    if (hasPreview) void latestLoad.current();
  }, [hasPreview, latestLoad]);
  useRetryOnWake(loadState === 'failed', load);
  // A failed comment may have said that the connection is lost.
  useOnWake(['online'], () => setError(''));

  function open(): void {
    if (loadState !== 'loaded') void load();
    else if (likes.likedIds.size === 0) likes.readLikes(collectCommentIds(comments));
    setOpen(true);
    setOpened(true);
  }

  /** Resolves to false when the comment could not be posted. */
  async function submit(text: string): Promise<boolean> {
    if (!profile) return false;
    try {
      const body = replyTarget ? `@${replyTarget.name} ${text}` : text;
      const stored = await draft.sendOnce([body, replyTarget?.parentId], (id) =>
        createPostComment(post.id, profile.id, body, replyTarget?.parentId, id),
      );
      const comment: ListedComment = { ...stored, author: stored.author ?? profile };
      // A load may have returned the comment before its own answer, or after one that was lost.
      const isIn = (roots: ListedComment[]) => collectCommentIds(roots).includes(comment.id);
      setComments((roots) => {
        if (isIn(roots)) return roots;
        return replyTarget ? withReply(roots, comment) : [...roots, comment];
      });
      if (replyTarget) expand(replyTarget.parentId);
      if (!isIn(comments)) setCount((total) => total + 1);
      setReplyTarget((target) => (target === replyTarget ? null : target));
      setError('');
      return true;
    } catch (failure) {
      console.error('评论失败:', failure);
      const isGone = isRefusal(failure) && !(await isPostVisible(post.id).catch(() => true));
      setError(isGone ? t('error_post_gone') : errorText(failure, t('error_comment_failed')));
      return false;
    }
  }

  return {
    comments,
    loadState,
    load,
    count,
    isOpen,
    wasOpened,
    error,
    draft,
    replyTarget,
    expandedIds,
    likedIds: likes.likedIds,
    toggleLike: likes.toggleLike,
    toggle: () => (isOpen ? setOpen(false) : open()),
    submit,
    expand,
    reply: (root: ListedComment, answered: ListedComment) =>
      setReplyTarget({ parentId: root.id, name: answered.author?.display_name || t('anonymous') }),
    cancelReply: () => setReplyTarget(null),
  };
}

export type PostCommentsPanel = ReturnType<typeof usePostComments>;
