import { type ReactNode, type SyntheticEvent, useRef } from 'react';
import { useNearViewport } from '@/lib/dom/nearViewport';
import { cssAspectRatio } from '@/lib/media/aspectRatio';
import { clamp } from '@/lib/numbers';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { CachedImage } from '../CachedImage/CachedImage';
import { useVideoStill } from './useVideoStill';
import './MvVideoPoster.css';

const NEAR_PX = 280;

export interface MvVideoPosterProps {
  src: string;
  /** A cover, which is preferred to a frame of the video. */
  imageSrc?: string;
  /** Identifies the still in the account's cache. Without it, and without a cover, no still is stored. */
  cacheKey?: string;
  /** Width and height such as "16:9". */
  aspectRatio?: string;
  className?: string;
  /** Badges that are shown over the still. */
  children?: ReactNode;
}

/** The first frame is often black, so the still is taken a little later. */
function seekStillFrame({ currentTarget: video }: SyntheticEvent<HTMLVideoElement>): void {
  const { duration } = video;
  if (Number.isFinite(duration) && duration > 0) {
    video.currentTime = clamp(duration - 0.01, 0, 0.08);
  }
}

/** By itself, an iPhone loads only the head, in which no seek ends. */
const loadFrames = (video: HTMLVideoElement | null): void => video?.load();

/** A still of an MV, for lists. The video itself is only loaded near the viewport, and once. */
export function MvVideoPoster({
  src,
  imageSrc = '',
  cacheKey = '',
  aspectRatio,
  className = '',
  children,
}: MvVideoPosterProps) {
  const element = useRef<HTMLDivElement>(null);
  const key = cacheKey || (imageSrc && imageCacheKey('mv-poster', imageSrc));
  const still = useVideoStill({ src, imageSrc, cacheKey: key });
  const isNear = useNearViewport(element, NEAR_PX) || still.coverFailed;

  let image: ReactNode = null;
  if (imageSrc && !still.coverFailed) {
    image = (
      <CachedImage
        className="mv-video-poster__image"
        cacheKey={key}
        src={imageSrc}
        loading="lazy"
        onError={still.noteCoverFailed}
      />
    );
  } else if (still.url) {
    image = <img className="mv-video-poster__image" src={still.url} alt="" onError={still.noteStillFailed} />;
  } else if (isNear && src) {
    image = (
      <video
        key={src}
        ref={loadFrames}
        className="mv-video-poster__image mv-video-poster__video"
        src={src}
        muted
        playsInline
        disablePictureInPicture
        controlsList="nodownload noplaybackrate noremoteplayback"
        preload="metadata"
        tabIndex={-1}
        style={{ opacity: still.ready ? 1 : 0 }}
        onLoadedMetadata={seekStillFrame}
        onLoadedData={still.noteFrame}
        onSeeked={still.noteFrame}
      />
    );
  }

  return (
    <div
      ref={element}
      className={`mv-video-poster ${className}`.trim()}
      style={{ aspectRatio: cssAspectRatio(aspectRatio) }}
      aria-hidden="true"
    >
      {image}
      {children}
    </div>
  );
}
