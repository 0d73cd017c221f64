import { loadCachedThumbnail, loadCachedThumbnailByKey } from '@/services/media/thumbnailCache/load';
import { hasThumbnailLoadedMark } from '@/services/media/thumbnailCache/loadedMarks';
import {
  peekThumbnailEntry,
  peekThumbnailUrl,
  peekThumbnailUrlForKey,
} from '@/services/media/thumbnailCache/objectUrls';

/**
 * "network-race" shows whichever of network and cache answers first; "local-first" shows the cached copy if
 * there is one, and stores the network's image for the next time.
 */
export type CacheMode = 'network-race' | 'local-first';

export interface ImageInputs {
  cacheKey: string;
  source: string;
  cacheMode: CacheMode;
  loading: 'lazy' | 'eager' | undefined;
}

/** One image that one element shows. Results for an earlier image are dropped. */
export interface Showing extends ImageInputs {
  /** An image has been painted. A cached copy that arrives later would only make it flicker. */
  settled: boolean;
  /** After a network error, the cache is tried once more, and only once. */
  retried: boolean;
}

export interface ImageState {
  showing: Showing;
  /** The element's URL; empty for none. */
  url: string;
  /** Can be painted without delay: it is decoded in memory, or was loaded before. */
  decoded: boolean;
  /** The URL that finished loading last. */
  loadedUrl: string;
  failed: boolean;
  nearViewport: boolean;
}

const isLocalCopy = (url: string): boolean => url.startsWith('blob:');

function peekCopy({ cacheKey, source, cacheMode }: ImageInputs): { url: string; decoded: boolean } | null {
  if (!cacheKey) return null;
  if (cacheMode === 'network-race') {
    const url = source && peekThumbnailUrl(cacheKey, source);
    return url ? { url, decoded: false } : null;
  }
  if (source) {
    const entry = peekThumbnailEntry(cacheKey, source);
    return entry?.isCurrent ? entry : null;
  }
  const url = peekThumbnailUrlForKey(cacheKey);
  return url ? { url, decoded: false } : null;
}

/** The image that can be shown without waiting. */
export function firstImage(inputs: ImageInputs): ImageState {
  const copy = peekCopy(inputs);
  const url = copy?.url ?? inputs.source;
  const decoded = copy?.decoded ?? hasThumbnailLoadedMark(inputs.cacheKey, inputs.source);
  return {
    showing: { ...inputs, settled: decoded, retried: false },
    url,
    decoded,
    loadedUrl: decoded ? url : '',
    failed: false,
    nearViewport: inputs.loading !== 'lazy',
  };
}

/** Looks for a cached copy; in "network-race", fetches one if there is none. */
export async function findCopy({
  cacheKey,
  source,
  cacheMode,
}: ImageInputs): Promise<Partial<ImageState> | null> {
  if (!cacheKey || (!source && cacheMode === 'network-race')) return null;
  const url = source
    ? await loadCachedThumbnail(cacheKey, source, { download: cacheMode === 'network-race' })
    : await loadCachedThumbnailByKey(cacheKey);
  if (!url) return null;
  const decoded = !isLocalCopy(url) || (peekThumbnailEntry(cacheKey, source)?.decoded ?? false);
  return { url, decoded, failed: false };
}

export const isSameImage = (a: ImageInputs, b: ImageInputs): boolean =>
  a.cacheKey === b.cacheKey &&
  a.source === b.source &&
  a.cacheMode === b.cacheMode &&
  a.loading === b.loading;
