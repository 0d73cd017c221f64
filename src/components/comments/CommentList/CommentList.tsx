import { useTranslation } from 'react-i18next';
import { formatCommentCount } from '@/services/social/commentTexts';
import { CommentItem } from './CommentItem';
import { type ListedComment, splitReply } from './comments';
import './CommentList.css';

/** The part of a comment panel's state that its list shows and changes. */
interface CommentListState {
  /** Null while it is unknown whether there are any. */
  comments: readonly ListedComment[] | null;
  likedIds: ReadonlySet<string>;
  expandedIds: ReadonlySet<string>;
  expand(rootId: string): void;
  toggleLike(comment: ListedComment): Promise<void>;
  reply(root: ListedComment, answered: ListedComment): void;
}

export function CommentListHead({ label, count }: { label: string; count: number }) {
  return (
    <h3 className="cm-head">
      <span className="cm-head-star" aria-hidden="true">
        ✦
      </span>
      {label}
      <span aria-hidden="true">·</span>
      <span className="cm-head-count">{formatCommentCount(count)}</span>
    </h3>
  );
}

interface CommentListProps {
  panel: CommentListState;
  replyAvatarSize: number;
}

export function CommentList(props: CommentListProps) {
  const { t } = useTranslation('social');
  const { comments } = props.panel;
  if (comments?.length === 0) return <p className="feed-comment-empty">{t('no_comments_first')}</p>;
  return (
    <ul className="cm-list">
      {comments?.map((root) => (
        <RootComment key={root.id} root={root} {...props} />
      ))}
    </ul>
  );
}

/** A root comment with its replies, which are collapsed until the user opens them. */
function RootComment({ root, panel, replyAvatarSize }: CommentListProps & { root: ListedComment }) {
  const { t } = useTranslation('social');
  const replies = root.replies ?? [];
  const isExpanded = panel.expandedIds.has(root.id);
  const itemProps = (comment: ListedComment) => ({
    comment,
    isLiked: panel.likedIds.has(comment.id),
    onLike: () => void panel.toggleLike(comment),
    onReply: () => panel.reply(root, comment),
  });

  return (
    <li>
      <CommentItem {...itemProps(root)} text={root.body} avatarSize={28} />
      {replies.length > 0 && isExpanded && (
        <ul className="cm-replies">
          {replies.map((reply) => (
            <li key={reply.id}>
              <CommentItem
                {...itemProps(reply)}
                {...splitReply(reply.body, [root, ...replies])}
                avatarSize={replyAvatarSize}
              />
            </li>
          ))}
        </ul>
      )}
      {replies.length > 0 && !isExpanded && (
        <button type="button" className="cm-preview-more" onClick={() => panel.expand(root.id)}>
          {t('expand_replies', { count: replies.length })}
        </button>
      )}
    </li>
  );
}
