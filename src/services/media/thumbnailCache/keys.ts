import { urlFingerprint } from './sources';

/** What an image is, not where it lies: a kind, an id and mostly a variant, joined by colons. */
export type ThumbnailCacheKey = string;

const COVER = ':cover';
const COVER_THUMB = ':cover-thumb:v1';

/** The key, and the one that may hold the same image in its place. */
export function thumbnailKeyAliases(key: ThumbnailCacheKey): ThumbnailCacheKey[] {
  if (key.endsWith(COVER)) return [key, key.slice(0, -COVER.length) + COVER_THUMB];
  if (key.endsWith(COVER_THUMB)) return [key, key.slice(0, -COVER_THUMB.length) + COVER];
  return [key];
}

/** The image's place in memory, apart from those of other accounts. */
export const thumbnailPlace = (dbName: string, key: ThumbnailCacheKey): string => `${dbName}::${key}`;

export const thumbnailUrlKey = (dbName: string, key: ThumbnailCacheKey, source: string): string =>
  `${thumbnailPlace(dbName, key)}::${urlFingerprint(source)}`;
