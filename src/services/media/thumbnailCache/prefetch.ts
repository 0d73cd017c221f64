import { singleFlight } from '@/lib/async/singleFlight';
import { imageElementUrl } from '@/services/api/storageUrls';
import { type ThumbnailCacheKey, thumbnailUrlKey } from './keys';
import { isTooLarge } from './limits';
import { loadCachedThumbnail } from './load';
import { isThumbnailDecoded, markThumbnailDecoded } from './objectUrls';
import { isThumbnailScopeCurrent, type ThumbnailScope, thumbnailCacheScope } from './scope';

/** Loads and decodes images before they are shown, a few at a time, visible ones first. */
type Priority = 'visible' | 'background';

interface PrefetchItem {
  cacheKey: ThumbnailCacheKey;
  src: string;
}

interface PrefetchRequest extends PrefetchItem {
  scope: ThumbnailScope;
  finish(): void;
}

const MAX_RUNNING = 2;

const queues: Record<Priority, PrefetchRequest[]> = { visible: [], background: [] };
const requests = new Map<string, Promise<void>>();
let running = 0;
let pumpTimer: ReturnType<typeof setTimeout> | undefined;

/** Resolves when every image was tried, or dropped by a reset. A number as priority means "visible". */
export async function prefetchThumbnails(
  items: PrefetchItem[],
  options: { priority?: Priority } | number = {},
): Promise<void> {
  const priority = (typeof options === 'object' && options.priority) || 'visible';
  const wanted = items.filter(({ cacheKey, src }) => cacheKey && src);
  await Promise.all(
    wanted.map(({ cacheKey, src }) =>
      enqueueThumbnailPrefetch({ cacheKey, src: imageElementUrl(src) }, priority),
    ),
  );
}

function enqueueThumbnailPrefetch(item: PrefetchItem, priority: Priority): Promise<void> {
  const scope = thumbnailCacheScope();
  const requestKey = thumbnailUrlKey(scope.dbName, item.cacheKey, item.src);
  return singleFlight(requests, requestKey, () => {
    // Deferred, so that all images requested in the same task are queued before the first one starts.
    pumpTimer ??= setTimeout(pump);
    return new Promise((finish) => {
      queues[priority].push({ ...item, scope, finish });
    });
  });
}

function pump(): void {
  pumpTimer = undefined;
  while (running < MAX_RUNNING) {
    const request = queues.visible.shift() ?? queues.background.shift();
    if (!request) return;
    running += 1;
    void prefetch(request)
      .catch(() => {})
      .then(() => {
        running -= 1;
        request.finish();
        pump();
      });
  }
}

async function prefetch({ cacheKey, src, scope }: PrefetchRequest): Promise<void> {
  if (!isThumbnailScopeCurrent(scope)) return;
  const url = await loadCachedThumbnail(cacheKey, src);
  if (url) await predecodeThumbnail(cacheKey, src, url);
}

/** Afterwards the image paints without waiting. */
async function predecodeThumbnail(key: ThumbnailCacheKey, source: string, url: string): Promise<void> {
  if (isThumbnailDecoded(key, source, url)) return;
  const image = new Image();
  image.src = url;
  if (typeof image.decode === 'function') await image.decode();
  else {
    await new Promise((resolve, reject) => {
      image.onload = resolve;
      image.onerror = () => reject(new Error('thumbnail_decode_failed'));
    });
  }
  if (!isTooLarge(image, source)) markThumbnailDecoded(key, source, url);
}

/** Running prefetches finish, but their results are no longer stored. */
export function dropPrefetches(): void {
  clearTimeout(pumpTimer);
  pumpTimer = undefined;
  const waiting = [...queues.visible.splice(0), ...queues.background.splice(0)];
  requests.clear();
  for (const request of waiting) request.finish();
}
