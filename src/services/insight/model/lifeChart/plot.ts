import { clamp } from '@/lib/numbers';
import type { LifeChart } from './chart';
import { fmtX, fmtY, type PointTexts } from './notation';
import type { ChartView } from './view';
import { computeYRange } from './wave';

/** In CSS pixels. */
const MARGIN = { top: 4, right: 18, bottom: 22, left: 24 };
const MAX_TICKS = 100;
/** Keeps the last tick when it misses the end only by a rounding error. */
const TICK_TOLERANCE = 1e-9;

export interface PlotSubject {
  chart: LifeChart;
  charts: LifeChart[];
  view: ChartView;
}

export const canvasHeightFor = (width: number): number => clamp(0.325 * width, 178, 272);

/** The plot's rectangle on a canvas of this width, and its scales. */
export function plotOf({ chart, charts, view }: PlotSubject, canvasWidth: number) {
  const { left, top } = MARGIN;
  const width = canvasWidth - left - MARGIN.right;
  const height = canvasHeightFor(canvasWidth) - top - MARGIN.bottom;
  const bottom = top + height;
  const { min, max } = computeYRange(chart, charts);
  const span = view.end - view.start;
  return {
    ...{ left, top, width, height, bottom, right: left + width, min, max, span },
    toX: (x: number) => left + ((x - view.start) / span) * width,
    toY: (y: number) => bottom - ((y - min) / (max - min)) * height,
  };
}

export type Plot = ReturnType<typeof plotOf>;

/** The point dialog's initial texts for a position on the canvas; null in the margin. */
export function pointTextsAt(
  subject: PlotSubject,
  canvasWidth: number,
  px: number,
  py: number,
): PointTexts | null {
  const { left, right, top, bottom, width, height, min, max, span } = plotOf(subject, canvasWidth);
  if (px < left || px > right || py < top || py > bottom) return null;
  const y = subject.chart.points.length > 0 ? min + ((bottom - py) / height) * (max - min) : null;
  return { x: fmtX(subject.view.start + ((px - left) / width) * span), y: fmtY(y) };
}

function niceStep(range: number, maxTicks: number): number {
  const rough = range / maxTicks;
  const magnitude = 10 ** Math.floor(Math.log10(rough));
  return magnitude * ([1, 2, 5].find((factor) => rough / magnitude <= factor) ?? 10);
}

/**
 * Ticks are computed from their number, not by repeated addition: adding a small step to a huge value changes
 * nothing, and the loop would never end.
 */
export function ticksBetween(from: number, to: number, maxTicks: number): number[] {
  const step = niceStep(to - from, maxTicks);
  const first = Math.ceil(from / step);
  const count = Math.floor(to / step + TICK_TOLERANCE) - first + 1;
  return Array.from({ length: clamp(count, 0, MAX_TICKS) }, (_, index) => (first + index) * step);
}
