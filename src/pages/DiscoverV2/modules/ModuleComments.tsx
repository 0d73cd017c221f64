/*
 * Shows the comments of a module page by page, with a field for writing one. `useThreadComments`
 * holds the list, page, draft and reply target, and this component passes its actions on to the
 * rows, the input bar and the pager. Opening the notes asks for the first page again if there is
 * nothing to show. While loading, the content is hidden behind a notice.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { CommentInputBar } from '@/components/comments/CommentInputBar/CommentInputBar';
import { useThreadComments } from '@/components/comments/ThreadComments/useThreadComments';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useLatest } from '@/lib/react/useLatest';
import { type CommentThreadRef, fetchThreadComments } from '@/services/social/commentThreads';
import { useAuth } from '@/state/auth';
import { ModuleCommentRow } from './ModuleCommentRow';
import './ModuleComments.css';

interface ModuleCommentsProps extends CommentThreadRef {
  title: string;
  /**
   * The component stays mounted while the notes are folded, so this is how it learns that they
   * were opened again.
   */
  isOpen: boolean;
  onCollapse: () => void;
}

export default function ModuleComments({
  threadType,
  threadKey,
  title,
  isOpen,
  onCollapse,
}: ModuleCommentsProps) {
  const { t } = useTranslation('discover');
  const thread = useThreadComments({
    threadType,
    threadKey,
    title,
    profileId: useAuth().profile?.id,
    source: 'discover_module',
    // Adapts the page number to the options object that the service takes.
    fetchPage: (type, key, page) => fetchThreadComments(type, key, { page }),
  });
  const { page, pages } = thread;
  // Merges a missing list with an empty one for counting. The markup tests `thread.comments`
  // itself, since a missing list shows the failure with a retry and an empty one the hint that
  // there are no comments.
  const comments = thread.comments ?? [];

  // Read through a ref, so the effect sees the current thread without running again each time the
  // thread changes.
  const reloadIfEmpty = useLatest(() => {
    // A load under way is left alone. A failed load counts as empty, so folding and opening the
    // notes tries it again.
    if (!thread.isLoading && comments.length === 0) thread.showPage(1);
  });
  // Runs after mounting and at each opening. Depending on the comments as well would ask again and
  // again for a thread that has none.
  useEffect(() => {
    if (isOpen) reloadIfEmpty.current();
  }, [isOpen, reloadIfEmpty]);

  // The input bar stays outside the choice between list and failure, so a failed load doesn't
  // discard the draft. Pages count from 1: the pager appears from two pages on and disables the
  // button that would lead past either end. The collapse button needs at least one comment.
  return (
    <div>
      {thread.isLoading && (
        <p className="dv2-notes-hint" role="status">
          {t('loading')}
        </p>
      )}
      {/* Hidden and not unmounted, so that a half-written comment survives a change of the page. */}
      <div className="dv2-comments" hidden={thread.isLoading}>
        {thread.comments ? (
          <>
            <h3 className="dv2-comments-head">
              <span aria-hidden="true">✦</span> RESONANCE · {thread.totalCount}
            </h3>
            <ErrorLine text={thread.error} />
            {comments.length === 0 && <p className="dv2-notes-hint">{t('no_comments')}</p>}
            {comments.map((root) => (
              <ModuleCommentRow key={root.id} root={root} thread={thread} />
            ))}
          </>
        ) : (
          <LoadFailed small text={thread.error || undefined} onRetry={thread.reload} />
        )}
        <CommentInputBar
          onSubmit={thread.post}
          isSubmitting={thread.isSubmitting}
          placeholder={t('comment_placeholder')}
          draft={thread.draft}
          replyTo={thread.replyTarget}
          onCancelReply={thread.cancelReply}
        />
        {pages > 1 && (
          <div className="dv2-comments-pager">
            <button
              type="button"
              className="button button--small"
              disabled={page <= 1}
              onClick={() => thread.showPage(page - 1)}
            >
              {t('comments_prev')}
            </button>
            {t('comments_page', { page, total: pages })}
            <button
              type="button"
              className="button button--small"
              disabled={page >= pages}
              onClick={() => thread.showPage(page + 1)}
            >
              {t('comments_next')}
            </button>
          </div>
        )}
        {comments.length > 0 && (
          <button type="button" className="dv2-comments-collapse" onClick={onCollapse}>
            {t('collapse_comments')}
          </button>
        )}
      </div>
    </div>
  );
}
