import { useState } from 'react';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { coverCacheKey, coverThumbCacheKey } from '@/services/music/coverKeys';
import { CachedImage, type CachedImageProps } from '../CachedImage/CachedImage';

type ImageAttributes = Omit<CachedImageProps, 'cacheKey' | 'cacheMode' | 'src'>;

export interface MusicCoverThumbnailProps extends ImageAttributes {
  /** Use `librarySongKeyBase(musicId)` for library songs. */
  cacheKeyBase: string;
  thumbnailSrc?: string | null;
  originalSrc?: string | null;
}

/**
 * A song's cover in a list: the thumbnail, or the full cover when that fails. `onError` reports
 * the final failure.
 */
export function MusicCoverThumbnail({
  cacheKeyBase,
  thumbnailSrc,
  originalSrc,
  ...attributes
}: MusicCoverThumbnailProps) {
  const thumbnail = resolveImageUrl(thumbnailSrc) || undefined;
  const original = resolveImageUrl(originalSrc) || undefined;
  if (!cacheKeyBase && !thumbnail && !original) return null;
  // With a new key, a changed cover is tried again.
  return (
    <CoverWithFallback
      key={[cacheKeyBase, thumbnail, original].join('\n')}
      base={cacheKeyBase}
      thumbnail={thumbnail}
      original={original}
      {...attributes}
    />
  );
}

interface CoverWithFallbackProps extends ImageAttributes {
  base: string;
  thumbnail?: string;
  original?: string;
}

function CoverWithFallback({ base, thumbnail, original, onError, ...attributes }: CoverWithFallbackProps) {
  const [source, setSource] = useState<'thumbnail' | 'original' | 'failed'>(
    thumbnail ? 'thumbnail' : 'original',
  );
  if (source === 'failed') return null;
  const showsThumbnail = source === 'thumbnail';
  const keyOf = showsThumbnail ? coverThumbCacheKey : coverCacheKey;

  return (
    <CachedImage
      key={source}
      {...attributes}
      cacheKey={base && keyOf(base)}
      cacheMode="local-first"
      src={showsThumbnail ? thumbnail : original}
      onError={(event) => {
        const canFallBack = showsThumbnail && original !== undefined && original !== thumbnail;
        setSource(canFallBack ? 'original' : 'failed');
        if (!canFallBack) onError?.(event);
      }}
    />
  );
}
