import { type CSSProperties, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { clockTime } from '@/lib/media/clockTime';
import { EnlargeIcon, PauseIcon, PlayIcon, ShrinkIcon } from '../mediaIcons';

interface VideoControlsProps {
  title: string;
  playing: boolean;
  error: boolean;
  currentTime: number;
  duration: number;
  isDragging: boolean;
  onDragging: (isDragging: boolean) => void;
  onToggle: () => void;
  onSeek: (seconds: number) => void;
  isFullWindow: boolean;
  /** Absent where there is no larger view. */
  onFullscreen?: () => void;
}

export function VideoControls({
  title,
  playing,
  error,
  currentTime,
  duration,
  isDragging,
  onDragging,
  onToggle,
  onSeek,
  isFullWindow,
  onFullscreen,
}: VideoControlsProps) {
  const { t } = useTranslation('aiMvVideo');
  const times = `${clockTime(currentTime)} / ${clockTime(duration)}`;
  const playedPercent = duration ? Math.min(100, (currentTime / duration) * 100) : 0;

  // The finger may be outside the slider when it is lifted.
  useEffect(() => {
    if (!isDragging) return;
    const release = () => onDragging(false);
    window.addEventListener('pointerup', release);
    window.addEventListener('pointercancel', release);
    return () => {
      window.removeEventListener('pointerup', release);
      window.removeEventListener('pointercancel', release);
    };
  }, [isDragging, onDragging]);

  return (
    <div className="mv-video-player__controls">
      <input
        className="mv-video-player__progress"
        type="range"
        min={0}
        max={duration}
        step={0.1}
        value={duration ? Math.min(currentTime, duration) : 0}
        disabled={!duration || error}
        aria-label={t('mv_player_progress')}
        aria-valuetext={times}
        style={{ '--mv-video-progress': `${playedPercent}%` } as CSSProperties}
        onPointerDown={() => onDragging(true)}
        onChange={(event) => onSeek(Number(event.currentTarget.value))}
      />
      <div className="mv-video-player__row">
        <button
          type="button"
          className="mv-video-player__button"
          disabled={error}
          aria-label={t(playing ? 'mv_player_pause' : 'mv_player_play')}
          onClick={onToggle}
        >
          {playing ? <PauseIcon /> : <PlayIcon />}
        </button>
        <span className="mv-video-player__time">{times}</span>
        <span className="mv-video-player__title" title={title}>
          {title}
        </span>
        {onFullscreen && (
          <button
            type="button"
            className="mv-video-player__button"
            aria-label={t(isFullWindow ? 'mv_player_exit_fullscreen' : 'mv_player_fullscreen')}
            onClick={onFullscreen}
          >
            {isFullWindow ? <ShrinkIcon /> : <EnlargeIcon />}
          </button>
        )}
      </div>
    </div>
  );
}
