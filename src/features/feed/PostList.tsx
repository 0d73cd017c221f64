import { Fragment, type ReactNode, useState } from 'react';
import { useGrowingList } from '@/lib/react/useGrowingList';
import type { UserPost } from '@/services/social/posts';
import { FeedCard, type FeedCardProps } from './FeedCard';
import { OrnamentDivider } from './OrnamentDivider';
import type { PostMarks } from './usePostMarks';

/**
 * Cards are added one by one, a screen ahead, because laying out several at once would
 * interrupt the scrolling.
 */
const REVEAL = { firstCount: 3, pageSize: 1, aheadPx: 800 };

interface PostListProps extends Pick<FeedCardProps, 'inCircle' | 'onAvatarClick' | 'showActions'> {
  posts: readonly UserPost[];
  marks: PostMarks;
  rightAction?: (post: UserPost) => ReactNode;
  /** The cards that are needed at once, to return to an earlier position. Those above the first can follow later. */
  firstIndex?: number;
  startIndex?: number;
  /** Shown behind the last card. */
  endNode?: ReactNode;
}

export function PostList({
  posts,
  marks,
  rightAction,
  firstIndex = 0,
  startIndex = 0,
  endNode = null,
  ...card
}: PostListProps) {
  const [lastShownId, setLastShownId] = useState<string>();
  // Newer posts, read when the user returns, must not remove a card in which a comment is being typed.
  const keptCount = posts.findIndex(({ id }) => id === lastShownId) + 1;
  const firstCount = Math.max(startIndex + REVEAL.firstCount, keptCount);
  const { shown, endRef } = useGrowingList(posts, { ...REVEAL, firstCount });
  const lastId = shown.at(-1)?.id;
  if (lastId !== lastShownId) setLastShownId(lastId);
  return (
    <>
      {shown.slice(firstIndex).map((post, index) => (
        <Fragment key={post.id}>
          {firstIndex + index > 0 && <OrnamentDivider />}
          <FeedCard
            {...card}
            item={post}
            isLiked={marks.likedIds.has(post.id)}
            isCollected={marks.collectedIds.has(post.id)}
            onLike={marks.toggleLike}
            onCollect={marks.toggleCollection}
            rightAction={rightAction?.(post)}
          />
        </Fragment>
      ))}
      {shown.length < posts.length ? <div ref={endRef} /> : endNode}
    </>
  );
}
