/*
 * Supplies the works of one tab, from the chart cache first and then from the fetch. The reply and
 * any later update both pass through receive, which filters them and starts loading thumbnails.
 * Once the feed has data, it takes precedence over the cached list.
 */
import { useMemo } from 'react';
import { prefetchProfileWorkThumbnails } from '@/features/works/workImages';
import { type LatestLoad, useLatestLoad } from '@/lib/react/useLatestLoad';
import { type ChartPlacement, fetchChartPlacement, peekChartPlacement } from '@/services/music/musicCharts';
import type { ProfileWork } from '@/services/works/profileWorks';
import type { InspirationTab } from './tabs';

/**
 * The cast rests on the item_type tag alone; the fields are not checked.
 */
const worksOf = ({ items }: ChartPlacement) =>
  items.filter(({ item_type }) => item_type === 'profile_work') as unknown as ProfileWork[];

/**
 * Undefined means nothing is cached. A cached chart without works gives an empty array, which is
 * truthy and so ends the loading state.
 */
function peekInspirationFeed(placement: InspirationTab['placement']): ProfileWork[] | undefined {
  const cached = peekChartPlacement('inspiration', placement);
  return cached && worksOf(cached);
}

function receive(reply: ChartPlacement): ProfileWork[] {
  const works = worksOf(reply);
  void prefetchProfileWorkThumbnails(works);
  return works;
}

const withLikeCount = (work: ProfileWork, count: number): ProfileWork => ({
  ...work,
  like_count: count,
  metadata: { ...work.metadata, like_count: count, music_like_count: count },
});

/** A tab's works: the cached ones at once, then the server's. */
export function useInspirationFeed({ placement }: InspirationTab) {
  const cached = useMemo(() => peekInspirationFeed(placement), [placement]);
  const feed: LatestLoad<ProfileWork[]> = useLatestLoad(placement, async () => {
    const reply = await fetchChartPlacement('inspiration', placement, (update) => {
      const works = receive(update);
      feed.setData(() => works);
    });
    // Makes a missing reply count as a failure instead of an empty tab.
    if (!reply) throw new Error(`No reply for ${placement}`);
    return receive(reply);
  });

  return {
    works: feed.data ?? cached ?? [],
    loading: feed.loading && !cached,
    failed: Boolean(feed.error),
    reload: feed.reload,
    // Only the matching work becomes a new object; the others keep their identity.
    setLikeCount: (workId: string, count: number) =>
      feed.setData((works) => works?.map((work) => (work.id === workId ? withLikeCount(work, count) : work))),
  };
}
