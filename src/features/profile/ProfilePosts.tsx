/*
 * Shows one tab of a profile's posts, ending with a control that loads more while there are more.
 * Properties that aren't used here, such as the marks and the action on the right, go on to the
 * post list unchanged.
 */
import type { ReactNode } from 'react';
import { LoadMore } from '@/components/controls/LoadMore';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { PostList } from '@/features/feed/PostList';
import type { PostMarks } from '@/features/feed/usePostMarks';
import type { UserPost } from '@/services/social/posts';
import type { PostTab } from './useProfilePosts';

const EMPTY_GLYPHS: Record<PostTab, string> = { posts: '✎', likes: '♡', collections: '✩' };

interface ProfilePostsProps {
  kind: PostTab;
  posts: readonly UserPost[];
  startIndex?: number;
  emptyText: string;
  rightAction?: (post: UserPost) => ReactNode;
  /** Missing when there are no more posts. */
  loadMore: (() => Promise<void>) | undefined;
  marks: PostMarks;
}

/** The posts that a user has written, liked or collected. */
export function ProfilePosts({ kind, posts, emptyText, loadMore, ...list }: ProfilePostsProps) {
  // The notice replaces the whole list, so no control for loading more appears while there are no
  // posts.
  if (posts.length === 0) return <GlyphNotice glyph={EMPTY_GLYPHS[kind]}>{emptyText}</GlyphNotice>;
  return <PostList posts={posts} showActions endNode={loadMore && <LoadMore load={loadMore} />} {...list} />;
}
