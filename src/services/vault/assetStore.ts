/*
 * Uploads media files with a database row for each and reads them back through a cache on the
 * device. An upload hashes the file, looks for an existing row and otherwise stores the file and
 * then the row. A read tries the cache, then a download through a signed URL, and at last hands
 * out that URL itself. Cache failures don't stop either path.
 */
import { sha256Blob } from '@/lib/crypto/hash';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { objectUrlInTurn } from '@/lib/media/objectUrls';
import type { KeyedStore } from '@/lib/storage/keyedStore';
import type { JsonRecord } from '@/lib/values';
import { backendAuthHeaders } from '@/services/api/accessTokens';
import { resolveAuthIdentity } from '@/services/api/backendRest';
import { createSignedStorageUrl, restStorageRemove, restStorageUpload } from '@/services/api/backendStorage';
import { deduplicatedRows, findById, insertRow, selectById } from './rows';

const SIGNED_URL_LIFETIME_S = 3600;

/** The columns that the tables of all assets share. */
export interface VaultAsset {
  id: string;
  /** The owner's profile id. */
  user_id: string;
  storage_key: string;
  bucket: string;
  content_hash: string;
  size_bytes: number;
  mime_type: string;
}

export interface CachedAsset {
  id: string;
  blob: Blob;
  mimeType: string;
  createdAt: number;
}

/**
 * What sets one kind of asset apart. The cached record has to be found under the asset's id,
 * because `source` and `evict` look it up by that.
 */
interface AssetKind<Asset, Cached extends CachedAsset> {
  table: string;
  bucket: string;
  cache: KeyedStore<Cached>;
  /** The columns that a download reads: those for the signed URL and for `cacheRecord`. */
  downloadColumns: string;
  cacheRecord(asset: Asset, blob: Blob): Cached;
}

interface AssetUpload {
  blob: Blob;
  contentType: string;
  extension: string;
  sourceHash?: string | null;
  /** The columns that only this kind of asset has. */
  columns: JsonRecord;
}

async function requireIdentity() {
  const identity = await resolveAuthIdentity();
  if (!identity) throw new Error('unauthenticated');
  return identity;
}

/**
 * A refused answer and a failed connection both give null, so that the caller can fall back to the
 * URL.
 */
async function download(url: string): Promise<Blob | null> {
  try {
    const response = await fetch(url, { headers: backendAuthHeaders() });
    return response.ok ? await response.blob() : null;
  } catch {
    return null;
  }
}

/** Stores media files, deduplicated by hash for each user, and caches downloads on the device. */
export function assetStore<Asset extends VaultAsset, Cached extends CachedAsset>({
  table,
  bucket,
  cache,
  downloadColumns,
  cacheRecord,
}: AssetKind<Asset, Cached>) {
  const findOrCreate = deduplicatedRows<Asset>(table);
  // Errors are ignored, because the cache only saves downloads.
  const remember = (asset: Asset, blob: Blob) => cache.put(cacheRecord(asset, blob)).catch(() => {});

  async function source(id: string): Promise<Blob | string> {
    // A failed read counts as a miss, and the file is downloaded.
    const cached = await cache.get(id).catch(() => undefined);
    if (cached?.blob) return cached.blob;

    // This asset holds only the download columns, so `cacheRecord` can't rely on any others.
    const asset = await selectById<Asset>(table, id, downloadColumns);
    if (!asset) throw new Error(`asset_not_found: ${id}`);
    const signedUrl = await createSignedStorageUrl(bucket, asset.storage_key, SIGNED_URL_LIFETIME_S);
    const blob = await download(signedUrl);
    // Nothing is cached in this case, and the URL stops working after an hour.
    if (!blob) return signedUrl;
    await remember(asset, blob);
    return blob;
  }

  return {
    async upload({ blob, contentType, extension, sourceHash, columns }: AssetUpload): Promise<Asset> {
      // Two ids are needed: the auth uid begins the storage path, and the profile id owns the row.
      const { authUid, userId } = await requireIdentity();
      const contentHash = await sha256Blob(blob);
      const asset = await findOrCreate({ profileId: userId, contentHash, sourceHash }, async () => {
        const id = randomUuid();
        const storageKey = `${authUid}/${id}.${extension}`;
        // The file goes first, so that no row points to a file that isn't stored yet.
        await restStorageUpload(bucket, storageKey, blob, contentType);
        const row: VaultAsset = {
          id,
          user_id: userId,
          storage_key: storageKey,
          bucket,
          content_hash: contentHash,
          size_bytes: blob.size,
          mime_type: contentType,
        };
        // The kind's own columns come last and would replace a shared column of the same name.
        return insertRow<Asset>(table, { ...row, ...columns }).catch(async (error) => {
          // The row may have been written although its answer was lost. Then the file must not be removed.
          const written = await findById<Asset>(table, id);
          if (written) return written;
          // No row refers to the file, so it would stay behind unused. If the lookup above fails
          // instead, its error ends the upload and the file is kept, because the row may exist.
          await restStorageRemove(bucket, [storageKey]);
          throw error;
        });
      });
      // Also done when an earlier row was found, so the next read of that asset can come from the
      // device.
      await remember(asset, blob);
      return asset;
    },

    source,

    async url(id: string): Promise<string> {
      const found = await source(id);
      return typeof found === 'string' ? found : objectUrlInTurn(found);
    },

    find: (id: string): Promise<Asset | null> => findById<Asset>(table, id),

    // Removes only the device's copy; the row and the stored file remain.
    evict: (id: string): Promise<void> => cache.remove(id).catch(() => {}),
  };
}
