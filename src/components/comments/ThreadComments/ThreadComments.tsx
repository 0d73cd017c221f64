import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import type { CommentThreadRef } from '@/services/social/commentThreads';
import { useAuth } from '@/state/auth';
import { CommentInputBar } from '../CommentInputBar/CommentInputBar';
import { CommentList, CommentListHead } from '../CommentList/CommentList';
import { useThreadComments } from './useThreadComments';
import './ThreadComments.css';

export interface ThreadCommentsProps extends CommentThreadRef {
  /** The title of the song or work, which is stored with the thread. */
  title?: string | null;
  className?: string;
  /** Added to the class of the open input bar. */
  inputClassName?: string;
  /** Above the open input bar, see `CommentInputBar`. */
  subject?: string;
  onCountChange?: (total: number) => void;
  onWritingChange?: (isWriting: boolean) => void;
}

/** The comments on a song, a work or a module, page by page, with replies and likes. */
export function ThreadComments(props: ThreadCommentsProps) {
  const { profile } = useAuth();
  const { i18n } = useTranslation();
  const { threadType, threadKey } = props;
  // Another thread, user or language gets a new panel, so that late answers for the old one are ignored.
  const identity = JSON.stringify([threadType, threadKey, profile?.id, i18n.language]);
  return <CommentPanel key={identity} {...props} profileId={profile?.id} />;
}

function CommentPanel({
  className = '',
  inputClassName,
  subject,
  onWritingChange,
  ...thread
}: ThreadCommentsProps & { profileId: string | undefined }) {
  const { t } = useTranslation('social');
  const panel = useThreadComments(thread);

  return (
    <section className={`p-comments thread-comments-panel ${className}`.trim()}>
      {panel.isLoading && (
        <p className="feed-comment-loading" role="status">
          {t('loading_comments')}
        </p>
      )}
      {/* Hidden instead of unmounted, so that a started comment is kept when the page
          of comments changes. */}
      <div hidden={panel.isLoading}>
        {panel.comments ? (
          <>
            <CommentListHead label={t('comment_section_label')} count={panel.totalCount} />
            <ErrorLine text={panel.error} className="cm-error" reveal />
            <CommentList panel={panel} replyAvatarSize={24} />
          </>
        ) : (
          <LoadFailed small text={panel.error || undefined} onRetry={panel.reload} />
        )}
        <CommentInputBar
          onSubmit={panel.post}
          isSubmitting={panel.isSubmitting}
          placeholder={t('placeholder_leave_comment')}
          className={inputClassName}
          subject={subject}
          draft={panel.draft}
          replyTo={panel.replyTarget}
          onCancelReply={panel.cancelReply}
          onWritingChange={onWritingChange}
        />
        {panel.pages > 1 && <Pager page={panel.page} pages={panel.pages} onPage={panel.showPage} />}
      </div>
    </section>
  );
}

function Pager({ page, pages, onPage }: { page: number; pages: number; onPage: (page: number) => void }) {
  const { t } = useTranslation('discover');
  return (
    <nav className="cm-pager">
      <button
        type="button"
        className="button button--small cm-page-btn"
        disabled={page <= 1}
        onClick={() => onPage(page - 1)}
      >
        {t('comments_prev')}
      </button>
      <span>{t('comments_page', { page, total: pages })}</span>
      <button
        type="button"
        className="button button--small cm-page-btn"
        disabled={page >= pages}
        onClick={() => onPage(page + 1)}
      >
        {t('comments_next')}
      </button>
    </nav>
  );
}
