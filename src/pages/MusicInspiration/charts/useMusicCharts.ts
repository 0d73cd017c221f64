/*
 * Feeds the page four charts, each read through the same kind of cached source. A chart name
 * becomes a ListSource whose peek reads memory and whose load fetches the placement; useCachedList
 * runs it and reports items and failure. The hook then narrows the items to playlists or songs and
 * puts one shared reload in place of each list's own.
 */
import { prefetchThumbnails } from '@/services/media/thumbnailCache/prefetch';
import {
  type ChartItem,
  type ChartNames,
  fetchChartPlacement,
  peekChartPlacement,
} from '@/services/music/musicCharts';
import { type CachedList, type ListSource, useCachedList } from '../useCachedList';
import { chartPrefetchImages, isChartSong, playlistSummaryOf } from './chartItems';

const chartSource = (chart: ChartNames['music']): ListSource<ChartItem> => ({
  peek: () => peekChartPlacement('music', chart)?.items,
  async load(onBackgroundUpdate) {
    const reply = await fetchChartPlacement('music', chart, ({ items }) => onBackgroundUpdate(items));
    // Becomes a rejection because load promises an array, so a missing reply can't pass for an
    // empty chart.
    if (!reply) throw new Error(`No reply for ${chart}`);
    return reply.items;
  },
  prefetchImages: (items) => void prefetchThumbnails(chartPrefetchImages(items), { priority: 'visible' }),
});

/**
 * Built once at module level, so that every render passes the same source to useCachedList.
 */
const HOT = chartSource('hot_tracks');
const WEEKLY = chartSource('weekly_tracks');
const OVERALL = chartSource('overall_tracks');
const FEATURED = chartSource('featured_playlists');

/**
 * Items stay undefined while unknown, which keeps a chart that is still loading apart from an
 * empty one.
 */
const songsOf = ({ items, ...list }: CachedList<ChartItem>) => ({
  ...list,
  items: items?.filter(isChartSong),
});

export function useMusicCharts() {
  const featured = useCachedList(FEATURED);
  const hot = useCachedList(HOT);
  const weekly = useCachedList(WEEKLY);
  const overall = useCachedList(OVERALL);

  /** They usually fail together, so one retry serves all. */
  const reload = async () => {
    // Lists that loaded are left alone: if just hot and weekly failed, two loads go out.
    await Promise.all(
      [featured, hot, weekly, overall].map((list) => (list.hasFailed ? list.reload() : undefined)),
    );
  };

  return {
    playlists: {
      ...featured,
      reload,
      items: featured.items?.filter((item) => item.item_type === 'playlist').map(playlistSummaryOf),
    },
    songs: {
      hot: { ...songsOf(hot), reload },
      weekly: { ...songsOf(weekly), reload },
      overall: { ...songsOf(overall), reload },
    },
  };
}
