import { parseVaultReference, vaultReference } from './model/generation/vaultReference';
import {
  type CacheEntryName,
  type MvImageVariant,
  mvRemoteImageCacheKey,
  mvVaultImageCacheKey,
} from './mvImages';

const PROXY_BASE = '/api/mv-video/assets';

/** Any record whose image is shown through the proxies: a script, a character image, a storyboard, a scene. */
export interface MvImageItem {
  id: string;
  image_status?: string;
  image_url?: string;
  thumb_url?: string;
  /** Together with `source_image_id`, identifies an image of the vault. */
  source_type?: string;
  source_image_id?: string;
}

export interface MvImageSource {
  /** Stays the same when a URL is signed again. */
  cacheKey: string;
  proxyPath: string;
  /** Where older builds cached the thumbnail. */
  legacyEntries: CacheEntryName[];
}

/** The item for a bare image, such as a scene's, given as a web URL or a vault reference. */
export function mvImageItemOf(id: string, url: string | undefined): MvImageItem {
  const vault = parseVaultReference(url ?? '');
  return {
    id,
    image_status: url ? 'ready' : 'pending',
    image_url: url,
    ...(vault && { source_type: vault.sourceType, source_image_id: vault.imageId }),
  };
}

const imageVariantUrl = (item: MvImageItem, variant: MvImageVariant): string =>
  (variant === 'thumbnail' && item.thumb_url?.trim()) || item.image_url?.trim() || '';

/** Null while the item has no image. */
export function mvImageSource(item: MvImageItem, variant: MvImageVariant): MvImageSource | null {
  if (item.image_status !== 'ready') return null;
  const legacyKey = `mv-proxy:${variant}:${item.id}`;

  const { source_type: type, source_image_id: imageId } = item;
  if (type && imageId) {
    const query = `source_type=${encodeURIComponent(type)}&image_id=${encodeURIComponent(imageId)}`;
    return {
      cacheKey: mvVaultImageCacheKey(type, imageId, variant),
      proxyPath: `${PROXY_BASE}/vault-image-proxy?${query}&variant=${variant}`,
      legacyEntries: [
        { cacheKey: legacyKey, sourceUrl: vaultReference(type, imageId) },
        {
          cacheKey: `vault-image:${type}:${imageId}:thumbnail`,
          sourceUrl: `vault-thumbnail:${type}:${imageId}`,
        },
      ],
    };
  }

  const url = imageVariantUrl(item, variant);
  if (!url) return null;
  return {
    cacheKey: mvRemoteImageCacheKey(url, variant),
    proxyPath: `${PROXY_BASE}/image-proxy?url=${encodeURIComponent(url)}&variant=${variant}`,
    legacyEntries: [{ cacheKey: legacyKey, sourceUrl: url }],
  };
}
