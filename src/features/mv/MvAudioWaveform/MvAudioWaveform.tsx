import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { clamp } from '@/lib/numbers';
import { useLatest } from '@/lib/react/useLatest';
import { isKnownDuration, useWaveformDisplay, type WaveformOptions } from './useWaveformDisplay';
import './MvAudioWaveform.css';

export interface AudioPreviewRange {
  startMs: number;
  endMs: number;
}

export interface MvAudioWaveformProps extends WaveformOptions {
  audioUrl: string;
  /** Played once. A new object is played again, even with the same times. */
  previewRange?: AudioPreviewRange | null;
  previewPaused?: boolean;
  /** The whole song fits the width at 1 or less. */
  zoom: number;
}

const MIN_PREVIEW_SECONDS = 0.1;

export function MvAudioWaveform({
  audioUrl,
  previewRange,
  previewPaused = false,
  zoom,
  ...options
}: MvAudioWaveformProps) {
  const { t } = useTranslation('aiMvVideo');
  const container = useRef<HTMLDivElement>(null);
  const { display, playing, error } = useWaveformDisplay(container, audioUrl, options);
  const { onPlaybackChange } = options;
  const reportPlayback = useLatest(onPlaybackChange);

  useEffect(() => {
    if (!display || !previewRange || previewPaused) return;
    const duration = display.getDuration();
    if (!isKnownDuration(duration)) return;
    const start = clamp(previewRange.startMs / 1000, 0, duration);
    const end = clamp(previewRange.endMs / 1000, start, duration);
    // A pause or a seek makes the display forget the range's end. A pause during the start comes before the
    // end is set, so a seek has to clear it.
    display
      .play(start, Math.max(end, start + MIN_PREVIEW_SECONDS))
      .then(() => display.isPlaying() || display.setTime(display.getCurrentTime()))
      .catch(() => reportPlayback.current?.(false));
  }, [display, previewRange, previewPaused, reportPlayback]);

  useEffect(() => {
    if (previewPaused) display?.pause();
  }, [display, previewPaused]);

  useEffect(() => {
    const element = container.current;
    if (!display || !element) return;
    // The observer also reports the initial size, so this sets the first zoom, too.
    const observer = new ResizeObserver(() => {
      const duration = display.getDuration();
      if (!isKnownDuration(duration) || element.clientWidth === 0) return;
      display.zoom(zoom <= 1 ? 0 : (element.clientWidth * zoom) / duration);
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [display, zoom]);

  return (
    <div className="mv-waveform">
      <div className="mv-waveform-area">
        <div ref={container} className="mv-waveform-display" />
        {!display && !error && <p className="mv-waveform-hint">{t('waveform_loading')}</p>}
        {error && (
          <p className="mv-waveform-hint is-error" role="alert">
            {error}
          </p>
        )}
      </div>
      <button
        type="button"
        className={`icon-button mv-waveform-play${playing ? ' is-playing' : ''}`}
        aria-label={t(playing ? 'pause' : 'play')}
        disabled={!display}
        onClick={() => display?.playPause().catch(() => onPlaybackChange?.(false))}
      >
        {playing ? <PauseIcon /> : <PlayIcon />}
      </button>
      <p className="mv-waveform-lab">
        {t('waveform_audio_lab_prefix')} <Link to="/audio-lab">{t('audio_lab_link')}</Link>
      </p>
    </div>
  );
}
