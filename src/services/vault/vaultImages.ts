import { keyedStore } from '@/lib/storage/keyedStore';
import { assetStore, type CachedAsset, type VaultAsset } from './assetStore';

export interface VaultImageAsset extends VaultAsset {
  /** The hash of the chosen file before its compression, whose output may differ each time. */
  source_content_hash: string | null;
  width: number;
  height: number;
  source_asset_id: string | null;
  created_at: string;
}

interface VaultImageCacheRecord extends CachedAsset {
  width: number;
  height: number;
}

export interface VaultImageUpload {
  blob: Blob;
  width: number;
  height: number;
  mimeType: string;
  sourceHash?: string | null;
  sourceAssetId?: string | null;
}

const EXTENSIONS: Record<string, string> = { 'image/webp': 'webp', 'image/jpeg': 'jpg', 'image/png': 'png' };

const images = assetStore<VaultImageAsset, VaultImageCacheRecord>({
  table: 'vault_image_assets',
  bucket: 'vault-images',
  cache: keyedStore('vesaro-vault-image-cache', 'image_blobs'),
  downloadColumns: 'id,storage_key,mime_type,width,height',
  cacheRecord: (asset, blob) => ({
    id: asset.id,
    blob,
    mimeType: asset.mime_type || blob.type || 'image/webp',
    width: asset.width || 0,
    height: asset.height || 0,
    createdAt: Date.now(),
  }),
});

/** Resolves to the user's asset with the same source or content, which is uploaded only if there is none. */
export function uploadVaultImageAsset(upload: VaultImageUpload): Promise<VaultImageAsset> {
  const { blob, width, height, mimeType, sourceHash, sourceAssetId } = upload;
  return images.upload({
    blob,
    contentType: mimeType,
    extension: EXTENSIONS[mimeType] ?? 'bin',
    sourceHash,
    columns: {
      width,
      height,
      source_content_hash: sourceHash || null,
      source_asset_id: sourceAssetId ?? null,
    },
  });
}

/** An object URL, which the caller revokes, or the signed URL if the image can't be downloaded. */
export const getVaultImageUrl = images.url;

/** The image's bytes, or the signed URL if they can't be downloaded. */
export const getVaultImageSource = images.source;

export const getVaultImageAsset = images.find;

export const removeCachedVaultImage = images.evict;
