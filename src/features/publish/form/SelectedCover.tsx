/*
 * Shows the cover of the selected candidate, with a row of thumbnails when there are several
 * images. The caller owns the preview index: swipes and thumbnails only report a new one through
 * onPreview, and the next render reads it back. A click on the cover zooms an image, opens a
 * playlist or plays a song, while the cover of an MV is disabled. The zoom is the only state held
 * here.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { MvVideoPoster } from '@/components/media/MvVideoPoster/MvVideoPoster';
import { mouseScroll } from '@/lib/gestures/mouseScroll';
import { useSwipe } from '@/lib/gestures/useSwipe';
import { clamp } from '@/lib/numbers';
import { referrerPolicyForUrl } from '@/services/media/thumbnailCache/sources';
import { useMusicPlayerControls } from '@/state/playerControls';
import { candidateCoverUrl, candidateImageUrl, imageOrientation, mvCardRatio } from '../candidates/display';
import { toPublishTrack } from '../candidates/toPublishTrack';
import type { PublishCandidate } from '../model/candidate';
import './SelectedCover.css';

const SWIPE_PX = 36;
const MAX_ZOOM = 5;

interface SelectedCoverProps {
  selected?: PublishCandidate;
  /** The selected images of an image work. */
  images: readonly PublishCandidate[];
  /**
   * May lie past the end after images have been removed, so it is limited before use.
   */
  previewIndex: number;
  /**
   * Labels the zoomed image; if it is empty, the candidate's own title is used.
   */
  typedTitle: string;
  onPreview: (index: number) => void;
  onOpenPlaylist: (id: string) => void;
}

/**
 * Gives the suffix of the publish-cover-- class. An MV is landscape only at 4:3, and songs and
 * playlists are square.
 */
function frameShape(shown?: PublishCandidate): string {
  if (shown?.type === 'image') return imageOrientation(shown);
  if (shown?.type === 'mv') return mvCardRatio(shown.meta) === '4:3' ? 'landscape' : 'portrait';
  return shown ? 'square' : 'empty';
}

export function SelectedCover({
  selected,
  images,
  previewIndex,
  typedTitle,
  onPreview,
  onOpenPlaylist,
}: SelectedCoverProps) {
  const { t } = useTranslation('publishWork');
  const { play, requestFullscreenLyrics } = useMusicPlayerControls();
  const [isZoomed, setZoomed] = useState(false);
  // Without images this is -1, and so is index. Then images[-1] is undefined, shown falls back to
  // the selected candidate, and the cover badge, which needs index 0, is left out.
  const lastIndex = images.length - 1;
  // With 3 images, a preview index of 5 becomes 2.
  const index = Math.min(previewIndex, lastIndex);
  const shown = images[index] ?? selected;
  // Shared by the button, the zoomed view and the track. If it is empty, the button is disabled
  // and shows the label, except for an MV with a video, which still gets its poster.
  const coverUrl = shown ? candidateCoverUrl(shown, true) : '';
  const label = shown ? t(`type.${shown.type}`) : t('fallback.work');
  const hasSeveral = images.length > 1;
  const swipe = useSwipe({
    thresholdPx: SWIPE_PX,
    // Clamped, so that a swipe past either end stays there: at index 0, a step of -1 gives 0
    // again. The handlers are attached only when there are several images.
    onSwipe: (step) => onPreview(clamp(index + step, 0, lastIndex)),
  });

  async function open(candidate: PublishCandidate): Promise<void> {
    if (candidate.type === 'image') return setZoomed(true);
    if (candidate.type === 'playlist') return onOpenPlaylist(candidate.id);
    // Only songs get this far by a click, since the button is disabled for an MV. A song without
    // audio gives null and nothing happens.
    const track = toPublishTrack(candidate, coverUrl);
    if (!track) return;
    try {
      // Awaited, so that the lyrics are requested only after play has succeeded. A failure is
      // logged and the page stays as it is.
      await play(track);
      requestFullscreenLyrics();
    } catch (error) {
      console.error('[PublishWork] Failed to open selected music:', error);
    }
  }

  // An MV without a video falls through to the plain image, or to the type label if it has no
  // cover either.
  function media() {
    if (shown?.type === 'mv' && shown.mediaUrl) {
      return (
        <MvVideoPoster
          src={shown.mediaUrl}
          imageSrc={coverUrl}
          cacheKey={`publish-work:${shown.id}:mv-poster`}
          aspectRatio={mvCardRatio(shown.meta)}
        />
      );
    }
    return coverUrl ? <img src={coverUrl} alt="" referrerPolicy={referrerPolicyForUrl(coverUrl)} /> : label;
  }

  return (
    <div className="publish-preview">
      <button
        type="button"
        className={`publish-cover publish-cover--${frameShape(shown)}`}
        aria-label={shown ? `${label} · ${shown.title}` : label}
        disabled={!coverUrl || shown?.type === 'mv'}
        onClick={() => shown && void open(shown)}
        {...(hasSeveral && swipe)}
      >
        {media()}
        {shown && (
          <span className="publish-cover-badges">
            <span>{label}</span>
            {index === 0 && <span>{t('image.cover')}</span>}
            {hasSeveral && <span className="publish-cover-counter">{`${index + 1}/${images.length}`}</span>}
          </span>
        )}
      </button>
      {hasSeveral && <Thumbnails images={images} index={index} onPreview={onPreview} />}
      {isZoomed && shown && (
        <ImageViewer
          label={typedTitle || shown.title}
          images={[{ src: coverUrl, maxScale: MAX_ZOOM, referrerPolicy: referrerPolicyForUrl(coverUrl) }]}
          closeLabel={t('aria.close')}
          onClose={() => setZoomed(false)}
        />
      )}
    </div>
  );
}

function Thumbnails({
  images,
  index,
  onPreview,
}: Pick<SelectedCoverProps, 'images' | 'onPreview'> & { index: number }) {
  const { t } = useTranslation('publishWork');
  return (
    <nav {...mouseScroll} className="publish-thumbnails" aria-label={t('aria.image_thumbnails')}>
      {images.map((image, place) => {
        // An image without a URL shows its number, counted from 1, while onPreview gets the place
        // counted from 0.
        const url = candidateImageUrl(image);
        return (
          <button
            key={image.id}
            type="button"
            aria-label={t('aria.preview_image', { index: place + 1 })}
            aria-current={place === index}
            onClick={() => onPreview(place)}
          >
            {url ? (
              <CachedImage cacheKey={`publish-work:${image.id}:thumbnail`} src={url} alt="" />
            ) : (
              place + 1
            )}
          </button>
        );
      })}
    </nav>
  );
}
