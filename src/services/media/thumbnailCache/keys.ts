import { urlFingerprint } from './sources';

/** Identifies an image independently of its URL: a kind, an id and usually a variant, joined by colons. */
export type ThumbnailCacheKey = string;

const COVER = ':cover';
const COVER_THUMB = ':cover-thumb:v1';

/** The key, and an alternative one under which the same image may be stored. */
export function thumbnailKeyAliases(key: ThumbnailCacheKey): ThumbnailCacheKey[] {
  if (key.endsWith(COVER)) return [key, key.slice(0, -COVER.length) + COVER_THUMB];
  if (key.endsWith(COVER_THUMB)) return [key, key.slice(0, -COVER_THUMB.length) + COVER];
  return [key];
}

/** The image's key in memory, which also contains the account's database name. */
export const thumbnailPlace = (dbName: string, key: ThumbnailCacheKey): string => `${dbName}::${key}`;

export const thumbnailUrlKey = (dbName: string, key: ThumbnailCacheKey, source: string): string =>
  `${thumbnailPlace(dbName, key)}::${urlFingerprint(source)}`;
