import { Fragment, type ReactNode } from 'react';
import type { UserPost } from '@/services/social/posts';
import { FeedCard, type FeedCardProps } from './FeedCard';
import { OrnamentDivider } from './OrnamentDivider';
import type { PostMarks } from './usePostMarks';

interface PostListProps extends Pick<FeedCardProps, 'inCircle' | 'onAvatarClick' | 'showActions'> {
  posts: readonly UserPost[];
  marks: PostMarks;
  rightAction?: (post: UserPost) => ReactNode;
}

export function PostList({ posts, marks, rightAction, ...card }: PostListProps) {
  return posts.map((post, index) => (
    <Fragment key={post.id}>
      {index > 0 && <OrnamentDivider />}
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
  ));
}
