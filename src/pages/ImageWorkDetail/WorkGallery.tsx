/*
 * Shows the images of a work one at a time, with swiping in both directions and a button for the
 * next one. The images are collected from the work on each render; the state holds just the wanted
 * position and the addresses that failed to load. A failed full image gives way to its thumbnail,
 * and then to a text.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { BackIcon } from '@/components/media/BackIcon';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { useSwipe } from '@/lib/gestures/useSwipe';
import { clamp } from '@/lib/numbers';
import { resolveWorkAiKind } from '@/services/media/model/aiProvenance';
import type { ProfileWork } from '@/services/works/profileWorks';
import { collectWorkImages, imageWorkOrientation } from './galleryImages';
import './WorkGallery.css';

const SWIPE_PX = 40;

export function WorkGallery({ work, title }: { work: ProfileWork; title: string }) {
  const { t } = useTranslation('imageWorkDetail');
  const [wantedIndex, setWantedIndex] = useState(0);
  // Shared by all images, so going back to one doesn't try its failed address again. An update
  // builds a new set, because React ignores a state that is still the same object.
  const [failedUrls, setFailedUrls] = useState<ReadonlySet<string>>(new Set());
  const images = collectWorkImages(work);
  const lastIndex = images.length - 1;
  // Fits the wanted position to the current list, which may have become shorter. Without images
  // this is -1, so no image is found and the text is shown instead.
  const index = Math.min(wantedIndex, lastIndex);
  // Counts from the visible position and stops at both ends: with three images, a step forward
  // from index 2 stays at 2.
  const move = (step: number) => setWantedIndex(clamp(index + step, 0, lastIndex));
  const swipe = useSwipe({ thresholdPx: SWIPE_PX, onSwipe: move });

  const image = images[index];
  if (!image) return <div className="work-gallery">{t('imageFallback')}</div>;

  // An image without its own thumbnail has the same address twice, so one failure rules out both.
  const url = [image.url, image.thumbUrl].find((candidate) => !failedUrls.has(candidate));
  return (
    <div className={`work-gallery work-gallery--${imageWorkOrientation(work.metadata ?? {})}`} {...swipe}>
      {url ? (
        <CachedImage
          cacheKey=""
          src={url}
          alt={title}
          onError={() => setFailedUrls((urls) => new Set(urls).add(url))}
        />
      ) : (
        t('imageFallback')
      )}
      <div className="work-gallery-corner">
        {index < lastIndex && (
          <button
            type="button"
            className="work-gallery-next"
            aria-label={t('nextImage')}
            onClick={() => move(1)}
          >
            <BackIcon />
          </button>
        )}
        <AiContentLabel kind={resolveWorkAiKind(work)} notice="ai_generated" overlay />
      </div>
    </div>
  );
}
