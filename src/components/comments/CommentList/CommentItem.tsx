import { useTranslation } from 'react-i18next';
import { LongText } from '@/components/controls/LongText';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { formatCommentTime } from '@/services/social/commentTexts';
import type { ListedComment } from './comments';
import './CommentList.css';

interface CommentItemProps {
  comment: ListedComment;
  text: string;
  /** "@" and the name of the person whom the reply answers. */
  replyTo?: string | null;
  avatarSize: number;
  /** Texts of the page, in place of the general ones. */
  labels?: { anonymous: string; reply: string };
  isLiked: boolean;
  onLike: () => void;
  onReply: () => void;
}

export function CommentItem({
  comment,
  text,
  replyTo,
  avatarSize,
  labels,
  isLiked,
  onLike,
  onReply,
}: CommentItemProps) {
  const { t } = useTranslation('social');
  const name = comment.author?.display_name || labels?.anonymous || t('anonymous');
  const likes = comment.likes_count ?? 0;

  return (
    <article className="cm">
      <UserAvatar
        className="cm-avatar"
        avatarUrl={comment.author?.avatar_url}
        displayName={name}
        size={avatarSize}
      />
      <div className="cm-main">
        <div className="cm-author">
          <span className="person-name">{name}</span>
          {replyTo && <span className="cm-reply-to">{replyTo}</span>}
        </div>
        <p className="cm-text" dir="auto">
          <LongText text={text} />
        </p>
        <div className="cm-foot">
          <time dateTime={comment.created_at}>{formatCommentTime(comment.created_at)}</time>
          <button type="button" className="cm-reply" onClick={onReply}>
            {labels?.reply ?? t('btn_reply')}
          </button>
          <button
            type="button"
            className={`cm-like ${isLiked ? 'liked' : ''}`.trim()}
            aria-pressed={isLiked}
            aria-label={t('comment_like_aria', { count: likes })}
            onClick={onLike}
          >
            <span aria-hidden="true">{isLiked ? '♥' : '♡'}</span> {likes}
          </button>
        </div>
      </div>
    </article>
  );
}
