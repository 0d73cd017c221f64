import type { JsonRecord } from '@/lib/values';
import { getCachedQuery, invalidateCachedQueries, peekCachedQuery } from '@/services/api/accountQueryCache';
import { fetchApiJson } from '@/services/api/bffFetch';

/** The ranked lists that the music and inspiration pages show. */

const FRESH_MS = 5 * 60_000;
const USABLE_MS = 10 * 60_000;

export interface ChartNames {
  music: 'hot_tracks' | 'weekly_tracks' | 'overall_tracks' | 'featured_playlists';
  inspiration: 'square_feed' | 'music_feed' | 'mv_feed' | 'image_feed';
}

/** A song, a playlist or a published work, depending on `item_type`. */
export type ChartItem = { item_type: string } & JsonRecord;

export interface ChartPlacement {
  chart: string;
  placement: string;
  formula: unknown;
  items: ChartItem[];
  total: number;
}

const CACHE_PREFIX = 'music-chart-placement:';

const cacheKey = (placement: string, chart: string): string => `${CACHE_PREFIX}${placement}:${chart}`;

/** Call it when works or their counts have changed. The next read of each list then asks the server. */
export const invalidateCharts = (): void => invalidateCachedQueries(CACHE_PREFIX);

async function loadPlacement(placement: string, chart: string): Promise<ChartPlacement> {
  const reply = await fetchApiJson<Partial<ChartPlacement> & JsonRecord>(
    `/api/music-charts/placement/${encodeURIComponent(placement)}/${encodeURIComponent(chart)}`,
  );
  return {
    chart: reply.chart ?? chart,
    placement: reply.placement ?? placement,
    formula: reply.formula,
    items: reply.items ?? [],
    total: reply.total ?? 0,
  };
}

/**
 * The list, or undefined if it can't be loaded. After a cached list, `onBackgroundUpdate` gets the newer one.
 */
export const fetchChartPlacement = async <Placement extends keyof ChartNames>(
  placement: Placement,
  chart: ChartNames[Placement],
  onBackgroundUpdate?: (chart: ChartPlacement) => void,
): Promise<ChartPlacement | undefined> =>
  getCachedQuery(cacheKey(placement, chart), () => loadPlacement(placement, chart), {
    freshForMs: FRESH_MS,
    staleForMs: USABLE_MS,
    onBackgroundUpdate,
  }).catch(() => undefined);

export const peekChartPlacement = <Placement extends keyof ChartNames>(
  placement: Placement,
  chart: ChartNames[Placement],
): ChartPlacement | undefined => peekCachedQuery(cacheKey(placement, chart), USABLE_MS);
