import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { PostList } from '@/features/feed/PostList';
import { type UpdatePosts, usePostMarks } from '@/features/feed/usePostMarks';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchFeed, type UserPost } from '@/services/social/posts';
import { useAuth } from '@/state/auth';

/** The newest inspirations of a topic. */
export function CommunityFeed({ categorySlug }: { categorySlug: string }) {
  const { t, i18n } = useTranslation('circles');
  const scope = JSON.stringify([categorySlug, useAuth().profile?.id, i18n.language]);
  const feed = useLatestLoad(scope, () =>
    fetchFeed({ categorySlug, postType: 'inspiration' }).catch(
      logAndRethrow('[CommunityFeed] Failed to load feed:'),
    ),
  );

  if (feed.loading) return <BouncingDots label={t('loading')} />;
  if (feed.error && !feed.data) return <LoadFailed onRetry={feed.reload} />;
  if (!feed.data?.length) return <GlyphNotice glyph="✦">{t('feed_empty')}</GlyphNotice>;
  return (
    <LoadedFeed posts={feed.data} updatePosts={(update) => feed.setData((list) => list && update(list))} />
  );
}

function LoadedFeed({ posts, updatePosts }: { posts: UserPost[]; updatePosts: UpdatePosts }) {
  const marks = usePostMarks(posts, updatePosts);
  return <PostList posts={posts} marks={marks} />;
}
