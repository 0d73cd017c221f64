import { clamp } from '@/lib/numbers';
import { MAX_ENVELOPE_GAIN } from './envelope';
import { clampWaveOffset, type WaveStyle } from './track';

export const MAX_ZOOM = 20;
export const MAX_WAVE_HEIGHT_SCALE = 2;
const EDGE_PX = 10;
const MIN_AMPLITUDE_PX = 10;

/** The part of the timeline (0 to 1) that the canvas shows. */
export interface Viewport {
  zoom: number;
  viewStart: number;
}

export function fitViewport(zoom: number, viewStart: number): Viewport {
  const fitted = clamp(zoom, 1, MAX_ZOOM);
  return { zoom: fitted, viewStart: clamp(viewStart, 0, 1 - 1 / fitted) };
}

export const isZoomed = ({ zoom }: Viewport): boolean => zoom > 1.001;

/** The timeline position at a horizontal position of the canvas, both from 0 to 1. */
export const positionAt = ({ zoom, viewStart }: Viewport, across: number): number =>
  clamp(viewStart + clamp(across, 0, 1) / zoom, 0, 1);

/** Zooms around this horizontal position of the canvas, whose content stays in place. */
export const zoomAround = (viewport: Viewport, across: number, factor: number): Viewport => {
  const { zoom } = fitViewport(viewport.zoom * factor, 0);
  return fitViewport(zoom, positionAt(viewport, across) - clamp(across, 0, 1) / zoom);
};

/** The baseline of a track's waveform on a canvas of a certain height, and its amplitude in each style. */
export interface Lane {
  baseline: number;
  /** The envelope always uses that of "half". */
  amplitude: Record<WaveStyle, number>;
}

function trackBaselineY(waveOffset: number, style: WaveStyle, height: number): number {
  const offset = clampWaveOffset(waveOffset, style);
  const middle = height / 2;
  if (style === 'sym') return middle * (1 + offset * 0.72);
  return clamp(middle * (1.22 + offset * (offset >= 0 ? 0.86 : 0.65)), 14, height - EDGE_PX);
}

export function laneOf(
  waveOffset: number,
  { waveStyle, waveHeightScale }: { waveStyle: WaveStyle; waveHeightScale: number },
  height: number,
): Lane {
  const baseline = trackBaselineY(waveOffset, waveStyle, height);
  const above = baseline - EDGE_PX;
  const below = height - EDGE_PX - baseline;
  const scaled = (pixels: number) => Math.max(MIN_AMPLITUDE_PX, pixels) * waveHeightScale;
  return {
    baseline,
    amplitude: {
      sym: scaled(Math.min(above, below) * 0.82),
      half: scaled(Math.min((height / 2) * 0.72, above) * 0.9),
    },
  };
}

export const envelopeY = ({ baseline, amplitude }: Lane, value: number): number =>
  baseline - (value / MAX_ENVELOPE_GAIN) * amplitude.half;

export const envelopeValueAtY = ({ baseline, amplitude }: Lane, y: number): number =>
  clamp((baseline - y) / amplitude.half, 0, 1) * MAX_ENVELOPE_GAIN;
