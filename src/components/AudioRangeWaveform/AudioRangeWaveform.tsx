import { type PointerEvent, useEffect, useRef, useState } from 'react';
import type WaveSurfer from 'wavesurfer.js';
import { useLatest } from '../../lib/useLatest';
import './AudioRangeWaveform.css';
import { pinchGesture } from './pinch';
import { type AudioRange, formatRangeTime } from './range';
import { emptyView, startWaveform, type WaveformSession } from './session';
import type { WaveformUndoEntry } from './undo';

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
  /** Seconds; an end not after the start means the end of the sound. */
  initialStart?: number;
  initialEnd?: number;
  minRangeSeconds?: number;
  rangeEditable?: boolean;
  onRangeChange?: (range: AudioRange) => void;
  onCurrentTimeChange?: (seconds: number) => void;
  onReady?: (display: WaveSurfer, duration: number) => void;
  onDestroy?: (display: WaveSurfer) => void;
  onPlayingChange?: (playing: boolean) => void;
  onLoadError?: (message: string) => void;
  /** The caller plays the sound itself. */
  onTogglePlayback?: () => void;
  playingOverride?: boolean;
  /** A busy notice of the caller, laid over the waveform. */
  loadingOverlay?: string;
  labels: AudioRangeWaveformLabels;
}

const rounded = (seconds: number): number => Math.round(seconds * 10) / 10;

/** The waveform of one sound, to listen to it and to choose a piece of it. */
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
  const latest = useLatest({ ...props, initialStart, initialEnd });

  useEffect(() => {
    if (!sourceUrl || !container.current) return;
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
      session.current = null;
      started.end();
    };
  }, [sourceUrl, rangeEditable, minRangeSeconds, latest]);

  useEffect(() => {
    session.current?.adoptRange(initialStart, initialEnd);
  }, [initialStart, initialEnd]);

  const { range, currentTime } = view;
  const ready = view.phase === 'ready';
  const playing = props.playingOverride ?? view.playing;
  const overlay = view.phase === 'loading' ? labels.loading : props.loadingOverlay;
  const setEdges = (start: number, end: number) => session.current?.setRange(start, end);

  return (
    <section className="range-waveform" aria-label={props.title}>
      <header className="range-waveform-head">
        <strong>{props.title}</strong>
        <span>{`${formatRangeTime(range.start)} - ${formatRangeTime(range.end)}`}</span>
      </header>
      <div className="range-waveform-area">
        <div ref={container} className="range-waveform-display" {...usePinch(container, session)} />
        {overlay && (
          <div className="range-waveform-overlay" role="status">
            {overlay}
          </div>
        )}
      </div>
      {view.phase === 'failed' ? (
        <p className="range-waveform-error" role="alert">
          {view.error}
        </p>
      ) : (
        <div className="range-waveform-controls">
          <button
            type="button"
            className="range-waveform-play"
            disabled={!ready}
            aria-label={playing ? labels.pause : labels.play}
            onClick={() => (props.onTogglePlayback ?? session.current?.togglePlayback)?.()}
          >
            {playing ? '❚❚' : '▶'}
          </button>
          <output className="range-waveform-time">{formatRangeTime(currentTime)}</output>
          {rangeEditable && (
            <>
              <button
                type="button"
                disabled={!ready || currentTime >= range.end - minRangeSeconds}
                onClick={() => setEdges(currentTime, range.end)}
              >
                {labels.setStart}
              </button>
              <button
                type="button"
                disabled={!ready || currentTime <= range.start + minRangeSeconds}
                onClick={() => setEdges(range.start, currentTime)}
              >
                {labels.setEnd}
              </button>
            </>
          )}
          <button
            type="button"
            className="range-waveform-undo"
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

interface EdgeInputProps {
  label: string;
  value: number;
  max: number;
  disabled: boolean;
  onChange: (seconds: number) => void;
}

function EdgeInput({ label, value, max, disabled, onChange }: EdgeInputProps) {
  return (
    <label>
      <span>{label}</span>
      <input
        type="number"
        inputMode="decimal"
        min={0}
        max={max}
        step={0.1}
        value={rounded(value)}
        disabled={disabled}
        onChange={(event) => {
          if (event.target.value !== '') onChange(event.target.valueAsNumber);
        }}
      />
    </label>
  );
}

/** Handlers for two fingers on the waveform; one finger scrolls and seeks as the display does. */
function usePinch(
  container: React.RefObject<HTMLDivElement | null>,
  session: React.RefObject<WaveformSession | null>,
) {
  const [gesture] = useState(pinchGesture);
  const before = useRef<WaveformUndoEntry | null>(null);
  const changed = useRef(false);

  const onEnd = (event: PointerEvent) => {
    if (event.pointerType !== 'touch') return;
    session.current?.applyPendingZoom();
    if (!gesture.up(event.pointerId)) return;
    if (changed.current && before.current) session.current?.remember(before.current);
    before.current = null;
    changed.current = false;
  };

  return {
    onPointerDown(event: PointerEvent) {
      const box = container.current;
      if (event.pointerType !== 'touch' || !box) return;
      const finger = { x: event.clientX, y: event.clientY };
      const view = session.current?.pinchView() ?? null;
      if (!gesture.down(event.pointerId, finger, box.getBoundingClientRect().left, view)) return;
      before.current = session.current?.snapshot() ?? null;
      event.preventDefault();
      for (const id of gesture.fingerIds()) box.setPointerCapture(id);
    },
    onPointerMove(event: PointerEvent) {
      const view = session.current?.pinchView();
      if (event.pointerType !== 'touch' || !view) return;
      const next = gesture.move(event.pointerId, { x: event.clientX, y: event.clientY }, view);
      if (gesture.isPinching()) event.preventDefault();
      if (!next) return;
      changed.current = true;
      session.current?.requestZoom(next);
    },
    onPointerUp: onEnd,
    onPointerCancel: onEnd,
  };
}
