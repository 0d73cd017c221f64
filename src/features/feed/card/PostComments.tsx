import type { MouseEvent } from 'react';
import { useTranslation } from 'react-i18next';
import { CommentInputBar } from '@/components/comments/CommentInputBar/CommentInputBar';
import { CommentList, CommentListHead } from '@/components/comments/CommentList/CommentList';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { QUICK_LENGTH } from '@/components/controls/LongText';
import { cutText } from '@/lib/cutText';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { bestComment, PREVIEW_FROM_COMMENTS } from './bestComment';
import type { PostCommentsPanel } from './usePostComments';
import './PostComments.css';

export function CommentPreview({ panel }: { panel: PostCommentsPanel }) {
  const { t } = useTranslation('social');
  const best = bestComment(panel.comments);
  if (!best || panel.count < PREVIEW_FROM_COMMENTS) return null;

  return (
    <button type="button" className="post-comment-preview" onClick={panel.toggle}>
      <span className="post-comment-preview-text">
        <b>{best.author?.display_name || t('anonymous')}：</b>
        {cutText(best.body, QUICK_LENGTH)}
      </span>
      <span className="post-comment-preview-more">{t('expand_all_comments', { count: panel.count })}</span>
    </button>
  );
}

/** Stays mounted while collapsed, to keep the typed text. */
export function PostComments({ panel }: { panel: PostCommentsPanel }) {
  const { t } = useTranslation('social');
  const { shown, endRef } = useGrowingList(panel.comments);

  /** Hides the pressed button, too, so the focus goes to the one that shows the comments again. */
  function collapse({ currentTarget }: MouseEvent): void {
    panel.toggle();
    const opener = currentTarget
      .closest('article')
      ?.querySelector<HTMLElement>('.feed-card-action--comments');
    opener?.focus({ preventScroll: true });
  }

  return (
    <section className="post-comments" hidden={!panel.isOpen}>
      <ErrorLine text={panel.error} className="cm-error" />
      <CommentListHead label="RESONANCE" count={panel.count} />
      {panel.loadState === 'loading' && panel.comments.length === 0 && (
        <p className="feed-comment-loading" role="status">
          {t('loading_comments')}
        </p>
      )}
      {panel.loadState === 'failed' && <LoadFailed small onRetry={panel.load} />}
      {(panel.loadState === 'loaded' || panel.comments.length > 0) && (
        <CommentList panel={{ ...panel, comments: shown }} replyAvatarSize={28} />
      )}
      {shown.length < panel.comments.length && <div ref={endRef} />}
      <CommentInputBar
        onSubmit={panel.submit}
        placeholder={t('placeholder_leave_comment')}
        draft={panel.draft}
        replyTo={panel.replyTarget}
        onCancelReply={panel.cancelReply}
      />
      <button type="button" className="post-comments-collapse" onClick={collapse}>
        {t('collapse_comments')}
      </button>
    </section>
  );
}
