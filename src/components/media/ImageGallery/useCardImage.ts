import { useEffect, useState } from 'react';
import { rewriteDownloadHost } from '@/services/media/deviceFiles/downloadMirror';
import { getCachedResultImage } from '@/services/media/imageResultCache';
import { loadCachedMvImage, mvVaultImageCacheKey, NO_RETRY_DELAYS } from '@/services/mv/mvImages';
import { type ImageSource, requestVaultThumbnail } from '@/services/vault/roleImages';
import { getVaultImageUrl } from '@/services/vault/vaultImages';
import type { GalleryImage } from './images';

export interface ImageOptions {
  /** Takes every thumbnail from the server's renditions. */
  strict: boolean;
  /** The download mirror that is preferred on the user's device. */
  mirror: string | null;
}

export const thumbnailKey = (source: ImageSource, id: string): string =>
  `vault-image:${source}:${id}:thumbnail`;

/** Returns an object URL that belongs to the account's cache. */
async function loadStrictThumbnail(source: ImageSource, id: string): Promise<string> {
  const url = await loadCachedMvImage(
    mvVaultImageCacheKey(source, id, 'thumbnail'),
    () => requestVaultThumbnail(source, id),
    {
      retryDelays: NO_RETRY_DELAYS,
      legacyEntries: [{ cacheKey: thumbnailKey(source, id), sourceUrl: `vault-thumbnail:${source}:${id}` }],
    },
  );
  if (!url) throw new Error('thumbnail_unavailable');
  return url;
}

/**
 * The URL of a card's thumbnail, empty until there is one. Object URLs that are made for the card
 * are revoked with it.
 */
export function useCardImage(image: GalleryImage, { strict, mirror }: ImageOptions): string {
  const { source, id, directUrl = '', thumbUrl } = image;
  const direct = !strict && source === 'generated';
  const known = direct && thumbUrl ? thumbUrl : '';
  const [found, setFound] = useState('');

  useEffect(() => {
    if (known) return;
    let isGone = false;
    let own: string | null = null;

    const find = async () => {
      if (strict) return loadStrictThumbnail(source, id);
      own = await (direct ? getCachedResultImage(id, directUrl) : getVaultImageUrl(id));
      if (isGone) release();
      return own ?? rewriteDownloadHost(directUrl, mirror);
    };
    const release = () => {
      if (own?.startsWith('blob:')) URL.revokeObjectURL(own);
      own = null;
    };

    find().then(
      (url) => {
        if (!isGone) setFound(url);
      },
      (error) => {
        const failed = strict ? 'load MV thumbnail failed:' : 'load image failed:';
        console.warn(`[ImageGallery] ${failed}`, id, error);
      },
    );
    return () => {
      isGone = true;
      release();
      setFound('');
    };
  }, [source, id, directUrl, known, direct, strict, mirror]);

  return known || found;
}
