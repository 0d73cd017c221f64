import { type ReactNode, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { cssAspectRatio } from '@/lib/media/aspectRatio';
import { imageCacheKey } from '@/services/media/thumbnailCache/sources';
import { CachedImage } from '../CachedImage/CachedImage';
import { useFadingControls } from './useFadingControls';
import { useFullWindow } from './useFullWindow';
import { useVideoPlayback } from './useVideoPlayback';
import { VideoControls } from './VideoControls';
import './MvVideoPlayer.css';

export interface MvVideoPlayerProps {
  src: string;
  title: string;
  /** An image that is shown until the video starts. */
  poster?: string;
  /** Width and height such as "16:9". */
  aspectRatio?: string;
  autoPlay?: boolean;
  preload?: 'auto' | 'metadata' | 'none';
  /** Opens the caller's own large view instead of the player's. */
  onRequestFullscreen?: () => void;
  allowFullscreen?: boolean;
  clearControlsBackdropWhilePlaying?: boolean;
  className?: string;
  /** Shown in place of the video until it has a frame, or has started. */
  initialPlaceholder?: ReactNode;
}

/** A video with the app's own controls. */
export function MvVideoPlayer({
  src,
  title,
  poster = '',
  aspectRatio,
  autoPlay = false,
  preload = 'auto',
  onRequestFullscreen,
  allowFullscreen = false,
  clearControlsBackdropWhilePlaying = false,
  className = '',
  initialPlaceholder,
}: MvVideoPlayerProps) {
  const { t } = useTranslation('aiMvVideo');
  const box = useRef<HTMLDivElement>(null);
  const element = useRef<HTMLVideoElement>(null);
  const { events, togglePlay, seek, ...playback } = useVideoPlayback(element, src, autoPlay);
  const { playing, currentTime, duration, error, frameReady, buffering } = playback;
  const [isDragging, setDragging] = useState(false);
  const controls = useFadingControls(playing && !error && !isDragging);
  const fullWindow = useFullWindow(box, playback.resetKey);
  const [failedPoster, setFailedPoster] = useState('');
  if (failedPoster && failedPoster !== poster) setFailedPoster('');

  const hasNotBegun = !playing && currentTime === 0;
  const classes = classNames(
    'mv-video-player',
    controls.visible ? 'controls-visible' : 'controls-hidden',
    playing && 'is-playing',
    buffering && 'is-buffering',
    error && 'has-error',
    fullWindow.isOpen && 'is-standalone-fullscreen',
    clearControlsBackdropWhilePlaying && 'clear-controls-backdrop-while-playing',
    className,
  );

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: any activity shows the controls again.
    <div
      ref={box}
      className={classes}
      style={{ aspectRatio: fullWindow.isOpen ? 'auto' : cssAspectRatio(aspectRatio) }}
      onPointerMove={controls.show}
      onPointerDown={controls.show}
      onFocus={controls.show}
    >
      <video
        {...events}
        ref={element}
        className="mv-video-player__video"
        src={src || undefined}
        preload={preload}
        playsInline
        disablePictureInPicture
        disableRemotePlayback
        controlsList="nodownload noplaybackrate noremoteplayback"
        webkit-playsinline="true"
        x-webkit-airplay="deny"
        tabIndex={-1}
        aria-hidden="true"
        draggable={false}
        style={{ opacity: frameReady ? 1 : 0 }}
        onContextMenu={(event) => event.preventDefault()}
        onDragStart={(event) => event.preventDefault()}
      />
      {initialPlaceholder && (!frameReady || hasNotBegun) && (
        <div className="mv-video-player__placeholder">{initialPlaceholder}</div>
      )}
      {(!frameReady || buffering) && !error && (
        <span className="mv-video-player__spinner" aria-hidden="true" />
      )}
      {poster && !failedPoster && hasNotBegun && (
        <CachedImage
          className="mv-video-player__poster"
          cacheKey={imageCacheKey('mv-player-poster', poster)}
          src={poster}
          loading="eager"
          onError={() => setFailedPoster(poster)}
        />
      )}
      <button
        type="button"
        className="mv-video-player__stage"
        aria-label={t(playing ? 'mv_player_pause' : 'mv_player_play')}
        onClick={() => {
          controls.show();
          togglePlay();
        }}
      />
      {error && (
        <p className="mv-video-player__error" role="alert">
          {t('mv_player_error')}
        </p>
      )}
      <VideoControls
        title={title}
        playing={playing}
        error={error}
        currentTime={currentTime}
        duration={duration}
        isDragging={isDragging}
        onDragging={setDragging}
        onToggle={togglePlay}
        onSeek={seek}
        isFullWindow={fullWindow.isOpen}
        onFullscreen={
          allowFullscreen || onRequestFullscreen
            ? () => {
                controls.show();
                if (onRequestFullscreen) onRequestFullscreen();
                else fullWindow.toggle();
              }
            : undefined
        }
      />
    </div>
  );
}
