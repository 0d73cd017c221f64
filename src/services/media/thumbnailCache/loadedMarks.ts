import { type ThumbnailCacheKey, thumbnailPlace, thumbnailUrlKey } from './keys';
import { thumbnailCacheDbName } from './scope';
import { isNetworkSource } from './sources';

/**
 * Network images that this page has already painted. The browser still has them, so they can be shown at
 * once. Least recently used first, with the key in memory that their eviction needs.
 */
const MAX_MARKS = 640;
const marks = new Map<string, string>();

export function markThumbnailLoaded(key: ThumbnailCacheKey, source: string): void {
  if (!isNetworkSource(source)) return;
  const dbName = thumbnailCacheDbName();
  const mark = thumbnailUrlKey(dbName, key, source);
  marks.delete(mark);
  marks.set(mark, thumbnailPlace(dbName, key));
  if (marks.size > MAX_MARKS) marks.delete(marks.keys().next().value!);
}

export function hasThumbnailLoadedMark(key: ThumbnailCacheKey, source: string): boolean {
  if (!isNetworkSource(source) || !marks.has(thumbnailUrlKey(thumbnailCacheDbName(), key, source)))
    return false;
  markThumbnailLoaded(key, source);
  return true;
}

export function clearThumbnailLoadedMark(key: ThumbnailCacheKey, source: string): void {
  marks.delete(thumbnailUrlKey(thumbnailCacheDbName(), key, source));
}

export function dropLoadedMarksOfKey(dbName: string, key: ThumbnailCacheKey): void {
  const place = thumbnailPlace(dbName, key);
  for (const [mark, markPlace] of marks) if (markPlace === place) marks.delete(mark);
}

export const dropAllLoadedMarks = (): void => marks.clear();
