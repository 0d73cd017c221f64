import { asList, asRecord, asText, finiteNumber } from '@/lib/values';
import { getCachedQuery, peekCachedQuery } from '@/services/api/accountQueryCache';
import { apiJson } from '@/services/api/apiRequest';

/** One slide of a carousel. */
export interface PlatformAdItem {
  id: string;
  title: string;
  /** May be signed, with a query that changes from reply to reply. */
  image_url: string;
  link_url: string;
  /** "none" or "external"; anything else is a route of the app. */
  link_type: string;
  sort_order: number;
  render_type: string;
  /** Set for slides that the app draws itself. */
  component_key: string;
}

type AdsListener = (ads: PlatformAdItem[]) => void;

const MINUTE_MS = 60_000;
const KEPT = { staleForMs: 10 * MINUTE_MS, persistForMs: 24 * 60 * MINUTE_MS };
const DISCOVER_KEY = 'platform-ads:discover-carousel';
const INSPIRATION_KEY = 'platform-ads:inspiration-carousel';

function normalizeAd(value: unknown): PlatformAdItem {
  const raw = asRecord(value);
  return {
    id: String(raw.id ?? ''),
    title: asText(raw.title),
    image_url: asText(raw.image_url),
    link_url: asText(raw.link_url),
    link_type: asText(raw.link_type),
    sort_order: finiteNumber(raw.sort_order) ?? 0,
    render_type: asText(raw.render_type),
    component_key: asText(raw.component_key),
  };
}

/** The feed is the same for everybody, so it is requested without a token. */
async function loadFeed(path: string): Promise<PlatformAdItem[]> {
  const { data } = await apiJson(
    path,
    {},
    { token: null, timeZone: true, errorMessage: (_, status) => `request_failed_${status}` },
  );
  return asList(data).map(normalizeAd);
}

/** A cached list is returned at once and always refreshed. Null if there is none and the request fails. */
export const fetchDiscoverCarousel = (
  onBackgroundUpdate?: AdsListener,
  { force = false } = {},
): Promise<PlatformAdItem[] | null> =>
  getCachedQuery(DISCOVER_KEY, () => loadFeed('/api/platform-ads/discover-carousel'), {
    ...KEPT,
    freshForMs: 0,
    force,
    onBackgroundUpdate,
  }).catch(() => null);

export const fetchInspirationCarousel = (onBackgroundUpdate?: AdsListener): Promise<PlatformAdItem[]> =>
  getCachedQuery(INSPIRATION_KEY, () => loadFeed('/api/platform-ads/inspiration-carousel'), {
    ...KEPT,
    freshForMs: 5 * MINUTE_MS,
    onBackgroundUpdate,
  });

export const readCachedDiscoverCarousel = (): PlatformAdItem[] | undefined =>
  peekCachedQuery(DISCOVER_KEY, KEPT.persistForMs);

export const readCachedInspirationCarousel = (): PlatformAdItem[] | undefined =>
  peekCachedQuery(INSPIRATION_KEY, KEPT.persistForMs);
