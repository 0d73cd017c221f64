import { clamp } from '@/lib/numbers';

/** The visible section of a waveform, and the audio that it belongs to. */
export interface ZoomView {
  /** Pixels. */
  width: number;
  /** Seconds. */
  duration: number;
  /** Pixels per second at which the whole audio fills the width. */
  fit: number;
  /** Pixels per second. */
  zoom: number;
  /** Pixels. */
  scroll: number;
}

export type ZoomRequest = Pick<ZoomView, 'zoom' | 'scroll'>;

const MAX_PIXELS_PER_SECOND = 480;
const MAX_TIMES_FIT = 32;

export const fitZoom = (width: number, duration: number): number => width / Math.max(duration, 0.01);

export function limitZoom(zoom: number, fit: number): number {
  const largest = Math.max(fit, Math.min(MAX_PIXELS_PER_SECOND, fit * MAX_TIMES_FIT));
  return clamp(zoom, fit, largest);
}

/** The value for the display, which fills the width when it gets 0. */
export const displayZoom = (zoom: number, fit: number): number => (zoom <= fit * 1.01 ? 0 : zoom);
