import { prefetchThumbnails } from '@/services/media/thumbnailCache/prefetch';
import {
  type ChartItem,
  type ChartNames,
  fetchChartPlacement,
  peekChartPlacement,
} from '@/services/music/musicCharts';
import { type ListSource, useCachedList } from '../useCachedList';
import { chartPrefetchImages, isChartSong, playlistSummaryOf } from './chartItems';

const chartSource = (chart: ChartNames['music']): ListSource<ChartItem> => ({
  peek: () => peekChartPlacement('music', chart)?.items,
  async load(onBackgroundUpdate) {
    const reply = await fetchChartPlacement('music', chart, ({ items }) => onBackgroundUpdate(items));
    return reply?.items ?? [];
  },
  prefetchImages: (items) => void prefetchThumbnails(chartPrefetchImages(items), { priority: 'visible' }),
});

const HOT = chartSource('hot_tracks');
const WEEKLY = chartSource('weekly_tracks');
const OVERALL = chartSource('overall_tracks');
const FEATURED = chartSource('featured_playlists');

/** Each list is undefined until it has loaded. */
export function useMusicCharts() {
  const playlists = useCachedList(FEATURED)
    ?.filter((item) => item.item_type === 'playlist')
    .map(playlistSummaryOf);
  const songs = {
    hot: useCachedList(HOT)?.filter(isChartSong),
    weekly: useCachedList(WEEKLY)?.filter(isChartSong),
    overall: useCachedList(OVERALL)?.filter(isChartSong),
  };
  return { playlists, songs };
}
