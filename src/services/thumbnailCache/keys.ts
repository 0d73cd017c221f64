import { urlFingerprint } from './sources';

/** What a picture is, not where it lies: a kind, an id and mostly a variant, joined by colons. */
export type ThumbnailCacheKey = string;

const COVER = ':cover';
const COVER_THUMB = ':cover-thumb:v1';

/** The key, and the one that may hold the same picture in its place. */
export function thumbnailKeyAliases(key: ThumbnailCacheKey): ThumbnailCacheKey[] {
  if (key.endsWith(COVER)) return [key, key.slice(0, -COVER.length) + COVER_THUMB];
  if (key.endsWith(COVER_THUMB)) return [key, key.slice(0, -COVER_THUMB.length) + COVER];
  return [key];
}

export const thumbnailUrlKey = (dbName: string, key: ThumbnailCacheKey, source: string): string =>
  `${dbName}::${key}::${urlFingerprint(source)}`;
