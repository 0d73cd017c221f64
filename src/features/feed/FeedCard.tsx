/*
 * Renders a post as a card with header, optional title, text, images, action buttons and comments.
 * Likes and collections are controlled from outside: the card shows the flags and counts it is
 * given and reports clicks with the post's id. Comment state comes from `usePostComments`, whose
 * single panel object drives the comment button, the preview and the full comments. FeedCard is
 * memoized, so it skips rerendering only while its props keep the same identity.
 */
import { memo, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import type { UserPost } from '@/services/social/posts';
import { PostBody } from './card/PostBody';
import { CommentPreview, PostComments } from './card/PostComments';
import { PostHeader } from './card/PostHeader';
import { PostImageGrid } from './card/PostImageGrid';
import { usePostComments } from './card/usePostComments';
import './FeedCard.css';

export interface FeedCardProps {
  item: UserPost;
  isLiked?: boolean;
  isCollected?: boolean;
  /**
   * Receives the post's id, so a list can pass one stable function to all its cards instead of a
   * new closure for each.
   */
  onLike?: (postId: string) => void;
  onCollect?: (postId: string) => void;
  /**
   * Hides all three buttons, including the one that toggles the comments; the comment preview
   * doesn't depend on it.
   */
  showActions?: boolean;
  /** Replaces the navigation to the author's page. */
  onAvatarClick?: (authorId: string) => void;
  /** Set on a circle's own pages, where posts show their authors' names. */
  inCircle?: boolean;
  /**
   * Passed on to PostHeader with the other props that FeedCard doesn't destructure. An element
   * created inline is new on each render of the parent and so defeats the memoization.
   */
  rightAction?: ReactNode;
}

/** One post. The list that shows it manages its like and collection; the card manages its comments. */
export const FeedCard = memo(function FeedCard({
  item,
  isLiked = false,
  isCollected = false,
  onLike,
  onCollect,
  showActions = true,
  ...header
}: FeedCardProps) {
  const { t } = useTranslation('social');
  // Its count is used for the comment button instead of a field of the post.
  const panel = usePostComments(item);

  // The preview gives way while the panel is open. PostComments depends on `wasOpened` rather than
  // `isOpen`, so closing the panel doesn't by itself unmount it.
  return (
    <article className="feed-card" data-card-id={item.id}>
      <PostHeader post={item} {...header} />
      {item.proposal_title && <h3 className="feed-card-title">{item.proposal_title}</h3>}
      <PostBody text={item.body} />
      <PostImageGrid images={item.media ?? []} />
      {showActions && (
        <div className="feed-card-actions">
          <Action
            kind="like"
            label={t('post_like_aria')}
            glyph={isLiked ? '♥' : '♡'}
            count={item.likes_count}
            isActive={isLiked}
            onClick={() => onLike?.(item.id)}
          />
          <Action
            kind="collect"
            label={t('post_collect_aria')}
            glyph={isCollected ? '★' : '☆'}
            count={item.collections_count}
            isActive={isCollected}
            onClick={() => onCollect?.(item.id)}
          />
          <Action
            kind="comments"
            label={t('post_comments_aria')}
            glyph="💬"
            count={panel.count}
            isActive={panel.isOpen}
            onClick={panel.toggle}
          />
        </div>
      )}
      {!panel.isOpen && <CommentPreview panel={panel} />}
      {panel.wasOpened && <PostComments panel={panel} />}
    </article>
  );
});

interface ActionProps {
  kind: 'like' | 'collect' | 'comments';
  label: string;
  glyph: string;
  /**
   * If undefined, the button shows no number, whereas 0 is displayed.
   */
  count: number | undefined;
  isActive: boolean;
  onClick: () => void;
}

/**
 * The glyph is hidden from screen readers, which get the label and count instead. `aria-pressed`
 * conveys the state, which for comments means that the panel is open.
 */
function Action({ kind, label, glyph, count, isActive, onClick }: ActionProps) {
  return (
    <button
      type="button"
      className={`feed-card-action feed-card-action--${kind}`}
      aria-pressed={isActive}
      onClick={onClick}
    >
      <span className="feed-card-action-glyph" aria-hidden="true">
        {glyph}
      </span>
      <span className="sr-only">{label}</span> {count}
    </button>
  );
}
