import { objectUrlInTurn } from '@/lib/media/objectUrls';
import { localDatabase } from '@/lib/storage/indexedDb';
import { backendAuthHeaders } from '@/services/api/accessTokens';
import { restSelect } from '@/services/api/backendRest';
import { createSignedStorageUrl } from '@/services/api/backendStorage';

export { sha256Blob, sha256Text } from '@/lib/crypto/hash';

/** The pictures that a user has uploaded into the vault, each downloaded once to a device. */
export interface VaultImageAsset {
  id: string;
  user_id: string;
  storage_key: string;
  bucket: string;
  content_hash: string;
  source_content_hash: string | null;
  width: number;
  height: number;
  size_bytes: number;
  mime_type: string;
  source_asset_id: string | null;
  created_at: string;
}

interface VaultImageCacheRecord {
  id: string;
  blob: Blob;
  mimeType: string;
  width: number;
  height: number;
  createdAt: number;
}

const BUCKET = 'vault-images';
const SIGNED_FOR_SECONDS = 3600;

const STORE = 'image_blobs';
const cache = localDatabase({
  name: 'vesaro-vault-image-cache',
  version: 1,
  upgrade: (db) => db.createObjectStore(STORE, { keyPath: 'id' }),
});

const readCached = (id: string): Promise<Blob | undefined> =>
  cache
    .run<VaultImageCacheRecord | undefined>(STORE, 'readonly', (store) => store.get(id))
    .then((record) => record?.blob)
    .catch(() => undefined);

const writeCached = (record: VaultImageCacheRecord): Promise<void> =>
  cache
    .run(STORE, 'readwrite', (store) => store.put(record))
    .then(() => {})
    .catch(() => {});

/**
 * An address to show the picture by: mostly an object URL, which the caller revokes; the signed address where
 * the picture can't be downloaded. Throws when the asset can't be read.
 */
export async function getVaultImageUrl(id: string): Promise<string> {
  const cached = await readCached(id);
  if (cached) return objectUrlInTurn(cached);

  const asset = await restSelect<VaultImageAsset>('vault_image_assets', {
    select: 'id,storage_key,mime_type,width,height',
    filters: { id: `eq.${id}` },
    limit: 1,
    maybeSingle: true,
  });
  if (!asset) throw new Error(`asset_not_found: ${id}`);
  const signedUrl = await createSignedStorageUrl(BUCKET, asset.storage_key, SIGNED_FOR_SECONDS);
  const blob = await download(signedUrl);
  if (!blob) return signedUrl;
  await writeCached({
    id,
    blob,
    mimeType: asset.mime_type || blob.type || 'image/webp',
    width: asset.width || 0,
    height: asset.height || 0,
    createdAt: Date.now(),
  });
  return objectUrlInTurn(blob);
}

async function download(url: string): Promise<Blob | null> {
  try {
    const response = await fetch(url, { headers: backendAuthHeaders() });
    return response.ok ? await response.blob() : null;
  } catch {
    return null;
  }
}
