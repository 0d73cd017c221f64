/*
 * Shows an audio source as a waveform with buttons and fields to play it and pick a range. The
 * playback, the range and the undo history live in a session, which an effect starts and ends; the
 * component keeps only the last view that the session hands to `setView`. Control goes the other
 * way: the buttons and fields call the session through its ref, and the result comes back as a new
 * view. Another source, minimum or editing mode, or a retry, ends the session and starts a fresh
 * one from the caller's initial range.
 */
import { useEffect, useRef, useState } from 'react';
import type WaveSurfer from 'wavesurfer.js';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { useLatest } from '@/lib/react/useLatest';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import './AudioRangeWaveform.css';
import { EdgeInput } from './EdgeInput';
import { type AudioRange, formatRangeTime } from './range';
import { emptyView, startWaveform, type WaveformSession } from './session';
import { usePinchZoom } from './usePinchZoom';

export interface AudioRangeWaveformLabels {
  loading: string;
  loadFailed: string;
  play: string;
  pause: string;
  setStart: string;
  setEnd: string;
  undo: string;
  start: string;
  end: string;
}

export interface AudioRangeWaveformProps {
  sourceUrl: string;
  title: string;
  /** In seconds. An end that isn't after the start means the end of the audio. */
  initialStart?: number;
  initialEnd?: number;
  /**
   * Audio shorter than this is selected whole.
   */
  minRangeSeconds?: number;
  rangeEditable?: boolean;
  /**
   * Gets the first range when the audio is ready, then each drag step, edit and undo, but not a
   * range taken over from a new `initialStart` or `initialEnd`.
   */
  onRangeChange?: (range: AudioRange) => void;
  /**
   * Also gets 0 when a load begins.
   */
  onCurrentTimeChange?: (seconds: number) => void;
  onReady?: (display: WaveSurfer, duration: number) => void;
  /**
   * Called just before the display is destroyed, so the caller can still let go of it properly.
   */
  onDestroy?: (display: WaveSurfer) => void;
  onPlayingChange?: (playing: boolean) => void;
  /**
   * Gets an empty string when a load begins, so the caller can drop an earlier message.
   */
  onLoadError?: (message: string) => void;
  /** Given when the caller plays the audio itself. */
  onTogglePlayback?: () => void;
  /**
   * Decides only the icon and label of the play button; it starts or stops nothing here.
   */
  playingOverride?: boolean;
  /** A message over the waveform while the caller is busy. */
  loadingOverlay?: string;
  labels: AudioRangeWaveformLabels;
}

/** The waveform of an audio source, to play it and to select a range of it. */
export function AudioRangeWaveform(props: AudioRangeWaveformProps) {
  const {
    sourceUrl,
    labels,
    initialStart = 0,
    initialEnd = 0,
    minRangeSeconds = 1,
    rangeEditable = true,
  } = props;
  const container = useRef<HTMLDivElement>(null);
  const session = useRef<WaveformSession | null>(null);
  const [view, setView] = useState(emptyView);
  // The session reads callbacks and labels from here at the moment it needs them. As effect
  // dependencies, functions that the caller creates anew on each render would load the audio again
  // every time.
  const latest = useLatest({ ...props, initialStart, initialEnd });

  // Counting up reruns the effect below, which replaces the failed session with a new one for the
  // same source.
  const [attempt, setAttempt] = useState(0);
  const retry = () => setAttempt((count) => count + 1);
  useRetryOnWake(view.phase === 'failed', retry);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt loads again.
  useEffect(() => {
    if (!sourceUrl || !container.current) return;
    // Taken from `latest` rather than from the render, so a new initial range doesn't restart the
    // session; the next effect hands it over instead.
    const { initialStart, initialEnd } = latest.current;
    const started = startWaveform({
      container: container.current,
      sourceUrl,
      rangeEditable,
      minRangeSeconds,
      initialStart,
      initialEnd,
      onView: setView,
      onRangeChange: (range) => latest.current.onRangeChange?.(range),
      onCurrentTimeChange: (seconds) => latest.current.onCurrentTimeChange?.(seconds),
      onReady: (display, duration) => latest.current.onReady?.(display, duration),
      onDestroy: (display) => latest.current.onDestroy?.(display),
      onPlayingChange: (playing) => latest.current.onPlayingChange?.(playing),
      onLoadError: (message) => latest.current.onLoadError?.(message),
      loadFailedText: () => latest.current.labels.loadFailed,
    });
    session.current = started;
    return () => {
      // Cleared before `end()`, so nothing that runs during the ending can reach the old session
      // through the ref.
      session.current = null;
      started.end();
    };
  }, [sourceUrl, rangeEditable, minRangeSeconds, latest, attempt]);

  // Must stay below the effect that starts the session: effects run in order, so the ref already
  // holds the new session here. While the audio loads, the session just keeps the values; later it
  // moves the range and adds an undo step.
  useEffect(() => {
    session.current?.adoptRange(initialStart, initialEnd);
  }, [initialStart, initialEnd]);

  const gestures = usePinchZoom(session);
  const { range, currentTime } = view;
  const ready = view.phase === 'ready';
  const playing = props.playingOverride ?? view.playing;
  const isLoading = view.phase === 'loading';
  // The session fits the pair, and the start wins: with a minimum of 1 in 20 seconds of audio,
  // 11.5 to 12 becomes 11.5 to 12.5.
  const setEdges = (start: number, end: number) => session.current?.setRange(start, end);

  return (
    <section className="range-waveform" aria-label={props.title}>
      <header className="range-waveform-head">
        <strong dir="auto">{props.title}</strong>
        <span>{`${formatRangeTime(range.start)} - ${formatRangeTime(range.end)}`}</span>
      </header>
      <div className="range-waveform-area">
        <div ref={container} className="range-waveform-display" {...gestures} />
        {(isLoading || props.loadingOverlay) && (
          <div className="range-waveform-overlay" role="status">
            {isLoading && <span>{labels.loading}</span>}
            {props.loadingOverlay && <span>{props.loadingOverlay}</span>}
          </div>
        )}
      </div>
      {view.phase === 'failed' ? (
        <LoadFailed small text={view.error} onRetry={retry} />
      ) : (
        <div className="range-waveform-controls">
          <button
            type="button"
            className="button button--small range-waveform-play"
            disabled={!ready}
            aria-label={playing ? labels.pause : labels.play}
            onClick={() => (props.onTogglePlayback ?? session.current?.togglePlayback)?.()}
          >
            {playing ? <PauseIcon /> : <PlayIcon />}
          </button>
          <span className="range-waveform-time">{formatRangeTime(currentTime)}</span>
          {rangeEditable && (
            <>
              <button
                type="button"
                className="button button--small"
                disabled={!ready || currentTime >= range.end - minRangeSeconds}
                onClick={() => setEdges(currentTime, range.end)}
              >
                {labels.setStart}
              </button>
              <button
                type="button"
                className="button button--small"
                disabled={!ready || currentTime <= range.start + minRangeSeconds}
                onClick={() => setEdges(range.start, currentTime)}
              >
                {labels.setEnd}
              </button>
            </>
          )}
          <button
            type="button"
            className="button button--small range-waveform-undo"
            disabled={!ready || !view.canUndo}
            aria-label={labels.undo}
            title={labels.undo}
            onClick={() => session.current?.undo()}
          >
            ↺
          </button>
          {rangeEditable && (
            <div className="range-waveform-edges">
              <EdgeInput
                label={labels.start}
                value={range.start}
                max={range.duration}
                disabled={!ready}
                onChange={(start) => setEdges(start, range.end)}
              />
              <EdgeInput
                label={labels.end}
                value={range.end}
                max={range.duration}
                disabled={!ready}
                onChange={(end) => setEdges(range.start, end)}
              />
            </div>
          )}
        </div>
      )}
    </section>
  );
}
