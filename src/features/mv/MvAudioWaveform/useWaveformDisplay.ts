/*
 * Keeps a wavesurfer display in a container for as long as one audio URL is shown, and turns its
 * events into React state and callbacks. The song and the library load first; the display enters
 * the state only once it is ready. One abort controller per URL ends everything: it cancels the
 * loading, destroys the display and silences late errors. Callbacks are looked up when an event
 * occurs, so new ones apply without reloading, whereas `file` and `appearance` are read only at
 * creation.
 */
import { type RefObject, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type WaveSurfer from 'wavesurfer.js';
import type { WaveSurferOptions } from 'wavesurfer.js';
import { createWaveformLoader, WAVEFORM_DISPLAY } from '@/components/audio/waveform';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { useLatest } from '@/lib/react/useLatest';
import { bffFetch } from '@/services/api/bffFetch';
import { friendlyErrorMessage } from '@/services/membership/errors';

interface WaveformEvents {
  /** Called with the length of the decoded audio. */
  onDuration?(seconds: number): void;
  onPlaybackChange?(playing: boolean): void;
}

export interface WaveformOptions extends WaveformEvents {
  /** The file behind an object URL. */
  file?: Blob;
  /** Replaces the theme's colours and the default height. */
  appearance?: Pick<WaveSurferOptions, 'height' | 'waveColor' | 'progressColor' | 'cursorColor'>;
}

interface DisplayState {
  /** Null until it is ready. */
  display: WaveSurfer | null;
  playing: boolean;
  error: string;
}

/**
 * Also the base of the ready and the failed state, so that neither keeps anything from before.
 */
const LOADING: DisplayState = { display: null, playing: false, error: '' };
const PEAKS = { percentile: 0.98, contrast: 1.5, peakWeight: 0.3, outputScale: 0.9 };

/**
 * Created once for the module, so that songs it has kept survive the unmounting of a component.
 */
const loadSong = createWaveformLoader(PEAKS, bffFetch);

/**
 * Excludes NaN, infinity and 0, so that a caller can divide by the duration.
 */
export const isKnownDuration = (seconds: number): boolean => Number.isFinite(seconds) && seconds > 0;

async function createDisplay(
  container: HTMLElement,
  audioUrl: string,
  signal: AbortSignal,
  { file, appearance }: WaveformOptions,
) {
  const [source, library] = await Promise.all([loadSong(audioUrl, signal, file), import('wavesurfer.js')]);
  // The import ignores the signal, so the abort may have come meanwhile. A display created now
  // would never be destroyed, because the abort event below has already passed.
  signal.throwIfAborted();
  const style = getComputedStyle(container);
  const display = library.default.create({
    ...WAVEFORM_DISPLAY,
    container,
    barWidth: 1.25,
    barGap: 1,
    dragToSeek: false,
    waveColor: style.color,
    progressColor: style.getPropertyValue('--mv-waveform-played').trim(),
    ...appearance,
    url: source.objectUrl,
    peaks: source.peaks,
    duration: source.duration,
  });
  signal.addEventListener('abort', () => display.destroy());
  return display;
}

/** Creates the waveform display of a song in `container`, and destroys it again. */
export function useWaveformDisplay(
  container: RefObject<HTMLElement | null>,
  audioUrl: string,
  options: WaveformOptions,
): DisplayState {
  const { t } = useTranslation('aiMvVideo');
  const [state, setState] = useState(LOADING);
  const latestOptions = useLatest(options);

  useEffect(() => {
    if (!audioUrl || !container.current) return;
    const lifetime = new AbortController();
    const { signal } = lifetime;
    // Cleanup needs the current value, but the `state` in its closure would be that of an earlier
    // render.
    let isPlaying = false;

    const fail = (error: unknown) => {
      // An abort can reject the loading, too. That is no error to show, and the state may already
      // belong to the next song.
      if (signal.aborted) return;
      setState({ ...LOADING, error: friendlyErrorMessage(error, t('err_wave_load_failed')) });
    };
    const setPlaying = (playing: boolean) => {
      isPlaying = playing;
      setState((old) => ({ ...old, playing }));
      latestOptions.current.onPlaybackChange?.(playing);
    };

    createDisplay(container.current, audioUrl, signal, latestOptions.current).then((display) => {
      display.on('ready', (seconds) => {
        setState({ ...LOADING, display });
        if (isKnownDuration(seconds)) latestOptions.current.onDuration?.(seconds);
      });
      display.on('play', () => {
        takeAudioFocus(display);
        setPlaying(true);
      });
      display.on('pause', () => setPlaying(false));
      display.on('finish', () => setPlaying(false));
      display.on('error', fail);
    }, fail);

    return () => {
      lifetime.abort();
      // Destroying a display stops its sound without an event.
      if (isPlaying) setPlaying(false);
      // Drops the destroyed display, so that nobody calls it, and shows the loading state until
      // the next one is ready.
      setState(LOADING);
    };
  }, [container, audioUrl, t, latestOptions]);

  return state;
}
