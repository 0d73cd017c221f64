/*
 * Shows one list of marked posts with its actions or, when the list is empty, a notice with the
 * glyph of its kind.
 */
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { PostList } from '@/features/feed/PostList';
import { type UpdatePosts, usePostMarks } from '@/features/feed/usePostMarks';
import type { UserPost } from '@/services/social/posts';

const EMPTY_GLYPHS = { likes: '♡', collections: '✩' };

interface MarkedPostsProps {
  kind: keyof typeof EMPTY_GLYPHS;
  posts: readonly UserPost[];
  emptyText: string;
  onUpdate: UpdatePosts;
}

/** The posts that a profile has liked or collected, with the viewer's own marks. */
export function MarkedPosts({ kind, posts, emptyText, onUpdate }: MarkedPostsProps) {
  // Has to stay above the early return, because React needs the same hooks in each render, whether
  // or not there are posts.
  const marks = usePostMarks(posts, onUpdate);
  if (posts.length === 0) return <GlyphNotice glyph={EMPTY_GLYPHS[kind]}>{emptyText}</GlyphNotice>;
  return <PostList posts={posts} marks={marks} showActions />;
}
