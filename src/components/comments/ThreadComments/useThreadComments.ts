import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { latestOnly } from '@/lib/async/latestOnly';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatest } from '@/lib/react/useLatest';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { errorText } from '@/services/api/errorText';
import { clearCommentPageCache, loadCommentPage } from '@/services/social/commentPages';
import {
  COMMENTS_PAGE_SIZE,
  type CommentThreadRef,
  collectCommentIds,
  ensureCommentThread,
  fetchLikedCommentIds,
  postThreadComment,
  type ThreadComment,
  toggleCommentLike,
} from '@/services/social/commentThreads';
import { useCommentDraft } from '../CommentInputBar/useCommentDraft';
import { type ListedComment, withLikes, withReply } from '../CommentList/comments';
import { useCommentLikes } from '../CommentList/useCommentLikes';

/** There is always a first page, even if it is empty. */
const pageCount = (totalRootCount: number): number =>
  Math.max(1, Math.ceil(totalRootCount / COMMENTS_PAGE_SIZE));

export interface ThreadCommentsOptions extends CommentThreadRef {
  title?: string | null;
  profileId: string | undefined;
  onCountChange?: (total: number) => void;
  /** Stored with a thread that the first comment creates. */
  source?: string;
  /** Replaces the default loader, which caches pages for a minute. */
  fetchPage?: typeof loadCommentPage;
}

/** The comments of one thread as one user sees them. Another thread or user needs a new panel. */
export function useThreadComments({
  threadType,
  threadKey,
  title,
  profileId,
  onCountChange,
  source = threadType === 'song' ? 'music_player' : 'profile_work_detail',
  fetchPage = loadCommentPage,
}: ThreadCommentsOptions) {
  const { t } = useTranslation('social');
  /** Null until a page has loaded: a list that failed to load must not look empty. */
  const [comments, setComments] = useState<ThreadComment[] | null>(null);
  const [totalCount, setTotalCount] = useState(0);
  const [totalRootCount, setTotalRootCount] = useState(0);
  const [page, setPage] = useState(1);
  const [isLoading, setLoading] = useState(Boolean(threadKey));
  const [isSubmitting, setSubmitting] = useState(false);
  const [error, setError] = useState('');
  const [hasLoadFailed, setLoadFailed] = useState(false);
  const [expandedIds, setExpandedIds] = useState<ReadonlySet<string>>(new Set());
  const [loads] = useState(latestOnly);
  const [life] = useState(latestOnly);
  const draft = useCommentDraft(`${threadType}:${threadKey}`);
  const { replyTarget, setReplyTarget } = draft;

  const forgetPages = () => clearCommentPageCache(threadType, threadKey);
  const likes = useCommentLikes({
    profileId,
    fetchLiked: fetchLikedCommentIds,
    saveToggle: toggleCommentLike,
    showLikes: (commentId, count) => setComments((roots) => roots && withLikes(roots, commentId, count)),
    onSaved: forgetPages,
    onReadFailure: (error) => console.error('[threadCommentLikeStatus]', error),
    onSaveFailure: (error) => console.error('评论点赞失败:', error),
  });
  const expand = (rootId: string) => setExpandedIds((ids) => new Set(ids).add(rootId));

  /** Resolves to false when the page couldn't be read. */
  const loadPage = async (wanted: number, toLast = false): Promise<boolean> => {
    const isCurrent = loads.begin();
    setLoading(true);
    try {
      let loaded = await fetchPage(threadType, threadKey, wanted);
      const last = pageCount(loaded.totalRootCount);
      if (toLast && last > wanted) loaded = await fetchPage(threadType, threadKey, last);
      if (!isCurrent()) return true;
      setLoadFailed(false);
      setError('');
      setComments(loaded.comments);
      setTotalCount(loaded.totalCount);
      setTotalRootCount(loaded.totalRootCount);
      setPage(loaded.page);
      likes.readLikes(collectCommentIds(loaded.comments));
    } catch (failure) {
      if (!isCurrent()) return true;
      console.error('加载线程评论失败:', failure);
      setLoadFailed(true);
      setError(t('error_load_failed'));
      return false;
    } finally {
      if (isCurrent()) setLoading(false);
    }
    return true;
  };
  useRetryOnWake(hasLoadFailed, () => loadPage(page));
  // A failed comment may have said that the connection is lost.
  useEffect(() => {
    if (!hasLoadFailed) return onWake(['online'], () => setError(''));
  }, [hasLoadFailed]);

  /** Resolves to false when the comment could not be posted. */
  const post = async (text: string): Promise<boolean> => {
    if (!profileId || !threadKey) return false;
    const isShown = life.begin();
    setSubmitting(true);
    setError('');
    try {
      const body = replyTarget ? `@${replyTarget.name} ${text}` : text;
      const parentId = replyTarget?.parentId;
      const posted = await draft.sendOnce([body, parentId], async (id) => {
        await ensureCommentThread(threadType, threadKey, { title, metadata: { source } });
        // Also after a failure, since only the answer may have been lost.
        return postThreadComment(threadType, threadKey, profileId, body, parentId, id).finally(forgetPages);
      });
      setReplyTarget((target) => (target === replyTarget ? null : target));
      if (!isShown()) return true;
      // If an earlier answer was lost, a reload may have listed the comment already.
      const isListed = collectCommentIds(comments ?? []).includes(posted.id);
      if (!isListed) setTotalCount((count) => count + 1);
      if (replyTarget) {
        expand(replyTarget.parentId);
        if (!isListed) setComments((roots) => roots && withReply(roots, posted));
      } else {
        setTotalRootCount(totalRootCount + 1);
        // The comment is on the last page, which is a later one if others have written meanwhile.
        void loadPage(pageCount(totalRootCount + 1), true).then((isRead) => {
          // Users who don't see their comment would write it again.
          if (!isRead) setComments((roots) => [...(roots ?? []), posted]);
        });
      }
      return true;
    } catch (failure) {
      console.error('评论失败:', failure);
      setError(errorText(failure, t('error_comment_failed')));
      return false;
    } finally {
      setSubmitting(false);
    }
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: loads once, as each thread has its own panel.
  useEffect(() => {
    if (threadKey) void loadPage(1);
    return () => {
      loads.end();
      life.end();
    };
  }, []);

  // A comment that an earlier visit sent has now arrived, after this list was read. So it is read again.
  const wasUnanswered = useRef(false);
  const showArrived = useLatest(() => {
    if (!isSubmitting) void loadPage(replyTarget ? page : pageCount(totalRootCount), !replyTarget);
  });
  useEffect(() => {
    if (wasUnanswered.current && !draft.isUnanswered) showArrived.current();
    wasUnanswered.current = draft.isUnanswered;
  }, [draft.isUnanswered, showArrived]);

  const onCountChangeNow = useLatest(onCountChange);
  useEffect(() => {
    onCountChangeNow.current?.(totalCount);
  }, [totalCount, onCountChangeNow]);

  return {
    comments,
    totalCount,
    page,
    pages: pageCount(totalRootCount),
    isLoading,
    isSubmitting,
    error,
    draft,
    replyTarget,
    expandedIds,
    likedIds: likes.likedIds,
    /** Cancels a started reply, which belongs to the page of comments on which it was begun. */
    showPage(wanted: number): void {
      setReplyTarget(null);
      setError('');
      void loadPage(wanted);
    },
    reload: () => loadPage(page),
    post,
    toggleLike: likes.toggleLike,
    expand,
    reply(root: ListedComment, answered: ListedComment) {
      setReplyTarget({
        parentId: root.id,
        name: answered.author?.display_name || t('anonymous'),
      });
      expand(root.id);
    },
    cancelReply: () => setReplyTarget(null),
  };
}

export type ThreadCommentsPanel = ReturnType<typeof useThreadComments>;
