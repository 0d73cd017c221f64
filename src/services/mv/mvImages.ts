import { singleFlight } from '@/lib/async/singleFlight';
import { wait } from '@/lib/async/timeLimit';
import { clamp } from '@/lib/numbers';
import { loadCachedThumbnail, storeThumbnailBlob } from '@/services/media/thumbnailCache/load';
import { type ThumbnailScope, thumbnailCacheScope } from '@/services/media/thumbnailCache/scope';
import { urlFingerprint } from '@/services/media/thumbnailCache/sources';

/**
 * Images behind the API's image proxies. Pages request dozens at once, so all requests go through one queue,
 * which spaces them out and slows down when the server demands it.
 */
type ImageRequest = () => Promise<Response>;

const MAX_IMAGE_REQUESTS_IN_FLIGHT = 4;
const IMAGE_REQUEST_SPACING_MS = 100;
/** One entry for each attempt: the wait before it. */
export const DEFAULT_IMAGE_RETRY_DELAYS: readonly number[] = [0, 1200, 3000, 7000];
export const NO_RETRY_DELAYS: readonly number[] = [0];
/** A random delay, so that images that failed together aren't all requested again at the same moment. */
const RETRY_JITTER_MS = 250;
const LONGEST_COOL_DOWN_MS = 30_000;
const UNREADABLE_COOL_DOWN_MS = 2000;

const waiting: (() => Promise<void>)[] = [];
let inFlight = 0;
let nextStartAt = 0;
let coolDownUntil = 0;
let isWakeUpSet = false;

function enqueueMvImageRequest(request: ImageRequest): Promise<Response> {
  return new Promise((resolve, reject) => {
    waiting.push(async () => {
      try {
        const response = await request();
        if (response.status === 429) {
          const coolDown = retryAfterMs(response.headers.get('retry-after'), Date.now());
          coolDownUntil = Math.max(coolDownUntil, Date.now() + coolDown);
        }
        resolve(response);
      } catch (error) {
        reject(error);
      }
    });
    pump();
  });
}

function pump(): void {
  while (waiting.length > 0 && inFlight < MAX_IMAGE_REQUESTS_IN_FLIGHT) {
    const now = Date.now();
    const delay = Math.max(coolDownUntil, nextStartAt) - now;
    if (delay > 0) {
      if (!isWakeUpSet) setTimeout(wakeUp, delay);
      isWakeUpSet = true;
      return;
    }
    inFlight += 1;
    nextStartAt = now + IMAGE_REQUEST_SPACING_MS;
    void waiting.shift()!().then(() => {
      inFlight -= 1;
      pump();
    });
  }
}

function wakeUp(): void {
  isWakeUpSet = false;
  pump();
}

/** The delay of a "Retry-After" header, which contains seconds or a date. */
export function retryAfterMs(header: string | null, now: number): number {
  const text = header?.trim() ?? '';
  const seconds = Number(text);
  if (Number.isFinite(seconds) && seconds >= 0) return Math.min(seconds * 1000, LONGEST_COOL_DOWN_MS);
  const date = Date.parse(text);
  if (Number.isNaN(date)) return UNREADABLE_COOL_DOWN_MS;
  return clamp(date - now, 0, LONGEST_COOL_DOWN_MS);
}

const isRetryable = (status: number): boolean => [408, 425, 429].includes(status) || status >= 500;

const fetches = new Map<string, Promise<Blob | null>>();
const loads = new Map<string, Promise<string | null>>();

const scopedKey = ({ dbName, epoch }: ThumbnailScope, key: string): string => `${dbName}::${epoch}::${key}`;

/** The image's bytes, or null if it can't be loaded. */
export function fetchMvImageBlob(
  cacheKey: string,
  request: ImageRequest,
  retryDelays: readonly number[] = DEFAULT_IMAGE_RETRY_DELAYS,
): Promise<Blob | null> {
  return singleFlight(fetches, scopedKey(thumbnailCacheScope(), cacheKey), async () => {
    for (const delay of retryDelays) {
      if (delay > 0) await wait(delay + Math.floor(Math.random() * (RETRY_JITTER_MS + 1)));
      const response = await enqueueMvImageRequest(request).catch(() => null);
      if (response?.ok) {
        const blob = await response.blob().catch(() => null);
        if (blob) return blob.size > 0 && blob.type.startsWith('image/') ? blob : null;
      } else if (response && !isRetryable(response.status)) {
        return null;
      }
    }
    return null;
  });
}

export interface CacheEntryName {
  cacheKey: string;
  sourceUrl: string;
}

/**
 * An object URL of the image, which belongs to the thumbnail cache. Entries use their key as the source,
 * since it stays the same when the storage's URLs change. Older builds stored images under the
 * `legacyEntries`.
 */
export async function loadCachedMvImage(
  cacheKey: string,
  request: ImageRequest,
  {
    retryDelays,
    legacyEntries = [],
  }: { retryDelays?: readonly number[]; legacyEntries?: CacheEntryName[] } = {},
): Promise<string | null> {
  const scope = thumbnailCacheScope();
  return singleFlight(loads, scopedKey(scope, cacheKey), async () => {
    for (const entry of [{ cacheKey, sourceUrl: cacheKey }, ...legacyEntries]) {
      const url = await loadCachedThumbnail(entry.cacheKey, entry.sourceUrl, { download: false });
      if (url) return url;
    }
    const blob = await fetchMvImageBlob(cacheKey, request, retryDelays);
    return blob && storeThumbnailBlob(cacheKey, cacheKey, blob, scope);
  });
}

export type MvImageVariant = 'thumbnail' | 'original';

export const mvVaultImageCacheKey = (sourceType: string, imageId: string, variant: MvImageVariant): string =>
  `mv-vault:${sourceType}:${imageId}:${variant}`;

export const mvRemoteImageCacheKey = (url: string, variant: MvImageVariant): string =>
  `mv-remote:${variant}:${urlFingerprint(url)}`;
