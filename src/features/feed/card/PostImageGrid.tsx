import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { useNearViewport } from '@/lib/dom/nearViewport';
import { normalizeStorageUrl, toStorageRenderImageUrl } from '@/services/api/storageUrls';
import type { PostMedia } from '@/services/social/posts';
import './PostImageGrid.css';

/** The tiles reserve the space, but their images are only mounted within this distance of the screen. */
const NEAR_PX = 600;

interface PostImageGridProps {
  images: readonly PostMedia[];
  maxImages?: number;
}

export function PostImageGrid({ images, maxImages = 9 }: PostImageGridProps) {
  const { t } = useTranslation('social');
  const [viewedIndex, setViewedIndex] = useState<number | null>(null);
  const grid = useRef<HTMLDivElement>(null);
  const isNear = useNearViewport(grid, NEAR_PX);
  const shown = images.slice(0, maxImages);
  if (shown.length === 0) return null;

  return (
    <>
      <div
        ref={grid}
        className={`post-image-grid ${shown.length === 1 ? 'single-image' : `g${shown.length}`}`}
      >
        {shown.map((image, index) => (
          <button
            key={image.id}
            type="button"
            className="post-image-tile"
            aria-label={t('post_image_aria', { count: index + 1 })}
            onClick={() => setViewedIndex(index)}
          >
            {isNear && (
              <CachedImage
                cacheKey={`post-media:${image.id}:thumb-400`}
                src={toStorageRenderImageUrl(image.public_url, { width: 400 })}
                cacheMode="local-first"
              />
            )}
          </button>
        ))}
      </div>
      {viewedIndex !== null && (
        <ImageViewer
          label={t('alt_content_image')}
          images={shown.map((image) => ({ src: normalizeStorageUrl(image.public_url) }))}
          initialIndex={viewedIndex}
          closeIcon="✕"
          onClose={() => setViewedIndex(null)}
        />
      )}
    </>
  );
}
