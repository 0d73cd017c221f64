import { useLayoutEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { circlesPlaces } from '@/features/circles/circlesPlaces';
import { PostList } from '@/features/feed/PostList';
import { type UpdatePosts, usePostMarks } from '@/features/feed/usePostMarks';
import { restoredIndex, type ScrollSnapshot } from '@/features/works/scrollSnapshot';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useStagedCount } from '@/lib/react/useStagedCount';
import { fetchFeed } from '@/services/social/posts';
import { useAuth } from '@/state/auth';

/** About the height of a card. */
const CARD_PX = 300;

interface CommunityFeedProps {
  categorySlug: string;
  /** The position that is being restored. */
  scroll: ScrollSnapshot;
  /** Called when cards have come or gone above, so that what is on the screen stays there. */
  keepPosition: () => void;
}

/** The newest inspirations of a topic; until they are read, those of the last time. */
export function CommunityFeed({ categorySlug, scroll, keepPosition }: CommunityFeedProps) {
  const { t, i18n } = useTranslation('circles');
  const { user, profile } = useAuth();
  const scope = JSON.stringify([categorySlug, profile?.id, i18n.language]);
  const places = circlesPlaces(user?.id ?? '');
  const posts = useStore(places, ({ feed }) => (feed?.scope === scope ? feed.posts : undefined));
  const [startIndex] = useState(() => restoredIndex(posts ?? [], scroll));
  const [anchorIndex] = useState(() =>
    Math.max(0, posts?.findIndex(({ id }) => id === scroll.anchorId) ?? 0),
  );
  // The cards above would hold up those that the user returns to.
  const cardsAbove = useStagedCount(anchorIndex, 1);
  const firstIndex = anchorIndex - cardsAbove;
  const order = posts?.map(({ id }) => id).join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each card that comes or goes above moves the others.
  useLayoutEffect(keepPosition, [firstIndex, order]);
  const updatePosts: UpdatePosts = (update) =>
    places.setState(({ feed }) =>
      feed?.scope === scope ? { feed: { scope, posts: update(feed.posts) } } : {},
    );
  const marks = usePostMarks(posts ?? [], updatePosts);
  const { error, reload } = useLatestLoad(scope, async (signal) => {
    const fresh = await marks
      .readPosts(() => fetchFeed({ categorySlug, postType: 'inspiration' }))
      .catch(logAndRethrow('[CommunityFeed] Failed to load feed:'));
    if (!signal.aborted) places.setState({ feed: { scope, posts: fresh } });
  });

  if (!posts) return error ? <LoadFailed onRetry={reload} /> : <BouncingDots label={t('loading')} />;
  if (posts.length === 0) return <GlyphNotice glyph="✦">{t('feed_empty')}</GlyphNotice>;
  return (
    <>
      {/* Who scrolls up at once finds the way free, and the next cards on it. */}
      <div style={{ height: firstIndex * CARD_PX }} />
      <PostList posts={posts} marks={marks} firstIndex={firstIndex} startIndex={startIndex} />
    </>
  );
}
