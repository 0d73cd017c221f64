import { useTranslation } from 'react-i18next';
import type { ThreadComment } from '@/services/social/commentThreads';
import { CommentItem } from './CommentItem';
import { splitReply } from './comments';
import type { ThreadCommentsPanel } from './useThreadComments';

/** A root comment with its replies, which stay folded until somebody asks for them. */
export function RootComment({ root, panel }: { root: ThreadComment; panel: ThreadCommentsPanel }) {
  const { t } = useTranslation('social');
  const replies = root.replies ?? [];
  const isExpanded = panel.expandedIds.has(root.id);
  const itemProps = (comment: ThreadComment) => ({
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
              <CommentItem {...itemProps(reply)} {...splitReply(reply.body)} avatarSize={24} />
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
