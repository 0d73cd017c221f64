import { objectUrlTurn } from '@/lib/media/objectUrls';
import {
  deleteThumbnailRecords,
  getThumbnailRecord,
  putThumbnailRecord,
  type ThumbnailRecord,
  touchThumbnailRecord,
} from './database';
import { type ThumbnailCacheKey, thumbnailKeyAliases, thumbnailUrlKey } from './keys';
import { isStorableImage, MAX_AGE_MS, MAX_IMAGE_BYTES } from './limits';
import { dropLoadedMarksOfKey } from './loadedMarks';
import {
  dropThumbnailUrl,
  peekThumbnailUrl,
  peekThumbnailUrlForKey,
  registerThumbnailObjectUrl,
} from './objectUrls';
import { schedulePruneThumbnails } from './prune';
import { isThumbnailScopeCurrent, type ThumbnailScope, thumbnailCacheScope } from './scope';
import { isNetworkSource, referrerPolicyForUrl, urlFingerprint } from './sources';

interface RunningLoad {
  result: Promise<string | null>;
  download: boolean;
}

const loads = new Map<string, RunningLoad>();

export const forgetRunningLoads = (): void => loads.clear();

/** An object URL of the image, from memory, the device or, unless `download` is false, the network. */
export function loadCachedThumbnail(
  key: ThumbnailCacheKey,
  source: string,
  { download = true }: { download?: boolean } = {},
): Promise<string | null> {
  const scope = thumbnailCacheScope();
  if (!key || !isNetworkSource(source) || !isThumbnailScopeCurrent(scope)) return Promise.resolve(null);
  const held = peekThumbnailUrl(key, source);
  if (held) return Promise.resolve(held);

  const loadKey = thumbnailUrlKey(scope.dbName, key, source);
  const running = loads.get(loadKey);
  // A load with `download` doesn't join one without, which ends with null if the image isn't on the device.
  if (running && (running.download || !download)) return running.result;

  const result = readOrFetch(scope, key, source, download).catch(() => null);
  const load = { result, download };
  loads.set(loadKey, load);
  void result.then(() => {
    if (loads.get(loadKey) === load) loads.delete(loadKey);
  });
  return result;
}

async function readOrFetch(
  scope: ThumbnailScope,
  key: ThumbnailCacheKey,
  source: string,
  download: boolean,
): Promise<string | null> {
  const record = await getThumbnailRecord(scope.dbName, key);
  if (!isThumbnailScopeCurrent(scope)) return null;
  if (record && isUsable(scope, record)) {
    const fingerprint = record.sourceFingerprint || urlFingerprint(record.sourceUrl);
    if (fingerprint === urlFingerprint(source)) return serveRecord(scope, record, source);
  }
  if (!download) return null;
  const blob = await fetchImage(source);
  return blob && storeThumbnailBlob(key, source, blob, scope);
}

/** Also deletes a record that is too old or too large, in the background. */
function isUsable(scope: ThumbnailScope, record: ThumbnailRecord): boolean {
  if (!record.blob) return false;
  const fits = Date.now() - record.createdAt <= MAX_AGE_MS && isStorableImage(record.blob);
  if (!fits) void deleteThumbnailRecords(scope.dbName, [record.id]);
  return fits;
}

function serveRecord(scope: ThumbnailScope, record: ThumbnailRecord, source: string): Promise<string | null> {
  void touchThumbnailRecord(scope.dbName, record);
  return showFromMemory(scope, record.id, source, record.blob);
}

async function showFromMemory(
  scope: ThumbnailScope,
  key: ThumbnailCacheKey,
  source: string,
  blob: Blob,
): Promise<string | null> {
  await objectUrlTurn();
  return isThumbnailScopeCurrent(scope) ? registerThumbnailObjectUrl(scope.dbName, key, source, blob) : null;
}

async function fetchImage(source: string): Promise<Blob | null> {
  const response = await fetch(source, {
    mode: 'cors',
    cache: 'force-cache',
    referrerPolicy: referrerPolicyForUrl(source),
  });
  if (!response.ok || Number(response.headers.get('content-length')) > MAX_IMAGE_BYTES) {
    await response.body?.cancel();
    return null;
  }
  const blob = await response.blob();
  return isStorableImage(blob) ? blob : null;
}

/** The stored image for the key or its alias, whatever its source. */
export async function loadCachedThumbnailByKey(key: ThumbnailCacheKey): Promise<string | null> {
  const scope = thumbnailCacheScope();
  if (!key || !isThumbnailScopeCurrent(scope)) return null;
  const held = peekThumbnailUrlForKey(key);
  if (held) return held;
  for (const alias of thumbnailKeyAliases(key)) {
    const record = await getThumbnailRecord(scope.dbName, alias);
    if (!isThumbnailScopeCurrent(scope)) return null;
    if (record && isUsable(scope, record)) return serveRecord(scope, record, record.sourceUrl);
  }
  return null;
}

/**
 * Stores an image that the caller has downloaded or created. If that was asynchronous, pass the scope from
 * before it. If the device's storage is full, the image is kept in memory only.
 */
export async function storeThumbnailBlob(
  key: ThumbnailCacheKey,
  source: string,
  blob: Blob,
  scope: ThumbnailScope = thumbnailCacheScope(),
): Promise<string | null> {
  if (!key || !source || !isStorableImage(blob) || !isThumbnailScopeCurrent(scope)) return null;
  const now = Date.now();
  await putThumbnailRecord(scope.dbName, {
    id: key,
    sourceUrl: source,
    sourceFingerprint: urlFingerprint(source),
    blob,
    mimeType: blob.type,
    createdAt: now,
    lastAccessedAt: now,
  });
  if (!isThumbnailScopeCurrent(scope)) return null;
  schedulePruneThumbnails(scope);
  return showFromMemory(scope, key, source, blob);
}

/** Removes an image that can't be displayed, under its key and alias. */
export async function evictThumbnail(key: ThumbnailCacheKey): Promise<void> {
  const scope = thumbnailCacheScope();
  const keys = thumbnailKeyAliases(key);
  for (const alias of keys) {
    dropLoadedMarksOfKey(scope.dbName, alias);
    dropThumbnailUrl(scope.dbName, alias);
  }
  if (isThumbnailScopeCurrent(scope)) await deleteThumbnailRecords(scope.dbName, keys);
}
