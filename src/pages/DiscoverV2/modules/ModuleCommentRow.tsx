/*
 * Shows one root comment with its replies. The replies are folded behind a button with their
 * number until the thread lists the root as expanded. Likes, replies and expansion are all kept by
 * the thread passed in, so this row has no state of its own.
 */
import { useTranslation } from 'react-i18next';
import { CommentItem } from '@/components/comments/CommentList/CommentItem';
import { splitReply } from '@/components/comments/CommentList/comments';
import type { ThreadCommentsPanel } from '@/components/comments/ThreadComments/useThreadComments';
import type { ThreadComment } from '@/services/social/commentThreads';

const AVATAR_SIZE_PX = 28;

export function ModuleCommentRow({ root, thread }: { root: ThreadComment; thread: ThreadCommentsPanel }) {
  const { t } = useTranslation('discover');
  const replies = root.replies ?? [];
  // Root and replies share these props; the text is added apart, because a reply's body is first
  // split with the help of the root and its other replies.
  const propsOf = (comment: ThreadComment) => ({
    comment,
    avatarSize: AVATAR_SIZE_PX,
    labels: { anonymous: t('anonymous_user'), reply: t('reply') },
    isLiked: thread.likedIds.has(comment.id),
    onLike: () => thread.toggleLike(comment),
    // The root goes along even when a reply is answered, so the thread learns both the
    // conversation and the comment meant.
    onReply: () => thread.reply(root, comment),
  });

  return (
    <div>
      <CommentItem {...propsOf(root)} text={root.body} />
      {replies.length > 0 && (
        <div className="dv2-replies">
          {thread.expandedIds.has(root.id) ? (
            replies.map((reply) => (
              <CommentItem
                key={reply.id}
                {...propsOf(reply)}
                {...splitReply(reply.body, [root, ...replies])}
              />
            ))
          ) : (
            <button type="button" className="dv2-replies-expand" onClick={() => thread.expand(root.id)}>
              {t('expand_replies', { count: replies.length })}
            </button>
          )}
        </div>
      )}
    </div>
  );
}
