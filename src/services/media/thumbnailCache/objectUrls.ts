import { type ThumbnailCacheKey, thumbnailKeyAliases, thumbnailPlace } from './keys';
import { MEGABYTE } from './limits';
import { thumbnailCacheDbName } from './scope';
import { isNetworkSource, urlFingerprint } from './sources';

/**
 * The object URLs of images in memory, least recently used first. An image has at most one; it is revoked
 * exactly when it leaves the list.
 */
interface ThumbnailUrlEntry {
  url: string;
  bytes: number;
  sourceFingerprint: string;
  /** The image was decoded before, so it can be painted immediately. */
  decoded: boolean;
  /** Increases with each use, to find which of two keys was used last. */
  lastUse: number;
}

const MAX_URLS = 160;
const MAX_BYTES = 32 * MEGABYTE;

const entries = new Map<string, ThumbnailUrlEntry>();
let totalBytes = 0;
let uses = 0;

function refresh(place: string, entry: ThumbnailUrlEntry): void {
  entry.lastUse = ++uses;
  entries.delete(place);
  entries.set(place, entry);
}

function drop(place: string): void {
  const entry = entries.get(place);
  if (!entry) return;
  entries.delete(place);
  totalBytes -= entry.bytes;
  URL.revokeObjectURL(entry.url);
}

/** The key's image, which may come from an older source: check it with `isCurrent`. */
function heldImage(key: ThumbnailCacheKey, source: string) {
  if (!key || !isNetworkSource(source)) return null;
  const place = thumbnailPlace(thumbnailCacheDbName(), key);
  const entry = entries.get(place);
  return entry ? { place, entry, isCurrent: entry.sourceFingerprint === urlFingerprint(source) } : null;
}

function currentEntry(key: ThumbnailCacheKey, source: string): ThumbnailUrlEntry | null {
  const held = heldImage(key, source);
  return held?.isCurrent ? held.entry : null;
}

export function peekThumbnailUrl(key: ThumbnailCacheKey, source: string): string | null {
  const held = heldImage(key, source);
  if (!held?.isCurrent) return null;
  refresh(held.place, held.entry);
  return held.entry.url;
}

export function peekThumbnailEntry(
  key: ThumbnailCacheKey,
  source: string,
): { url: string; isCurrent: boolean; decoded: boolean } | null {
  const held = heldImage(key, source);
  if (!held) return null;
  refresh(held.place, held.entry);
  const { url, decoded } = held.entry;
  return { url, decoded, isCurrent: held.isCurrent };
}

/** The newest image of the key or its alias, whatever its source. */
export function peekThumbnailUrlForKey(key: ThumbnailCacheKey): string | null {
  const dbName = thumbnailCacheDbName();
  const held = thumbnailKeyAliases(key).flatMap((alias) => entries.get(thumbnailPlace(dbName, alias)) ?? []);
  held.sort((a, b) => b.lastUse - a.lastUse);
  return held[0]?.url ?? null;
}

export function registerThumbnailObjectUrl(
  dbName: string,
  key: ThumbnailCacheKey,
  source: string,
  blob: Blob,
): string {
  const place = thumbnailPlace(dbName, key);
  const sourceFingerprint = urlFingerprint(source);
  const held = entries.get(place);
  if (held?.sourceFingerprint === sourceFingerprint) {
    refresh(place, held);
    return held.url;
  }

  drop(place);
  const url = URL.createObjectURL(blob);
  refresh(place, { url, bytes: blob.size, sourceFingerprint, decoded: false, lastUse: 0 });
  totalBytes += blob.size;
  while (entries.size > MAX_URLS || totalBytes > MAX_BYTES) drop(entries.keys().next().value!);
  return url;
}

export const isThumbnailDecoded = (key: ThumbnailCacheKey, source: string, url: string): boolean => {
  const entry = currentEntry(key, source);
  return entry?.url === url && entry.decoded;
};

/** Returns false if the image was removed from the list meanwhile. */
export function markThumbnailDecoded(key: ThumbnailCacheKey, source: string, url: string): boolean {
  const entry = currentEntry(key, source);
  if (entry?.url !== url) return false;
  entry.decoded = true;
  return true;
}

export function dropThumbnailUrl(dbName: string, key: ThumbnailCacheKey): void {
  drop(thumbnailPlace(dbName, key));
}

export function dropAllThumbnailUrls(): void {
  for (const place of [...entries.keys()]) drop(place);
}
