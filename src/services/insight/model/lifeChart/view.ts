import { clamp } from '@/lib/numbers';
import { getChartRange, type LifeChart } from './chart';

/** The visible stretch of the time axis. */
export interface ChartView {
  start: number;
  end: number;
}

const ZOOM_FACTOR = 1.8;
const MIN_SPAN = 0.5;

/** Magnifies about the view's centre, within the chart's range. */
export function scaleView(chart: LifeChart, view: ChartView, scale: number): ChartView {
  const range = getChartRange(chart);
  const span = clamp((view.end - view.start) / scale, MIN_SPAN, range.span);
  const start = Math.max(range.start, (view.start + view.end - span) / 2);
  if (start + span <= range.end) return { start, end: start + span };
  return { start: Math.max(range.start, range.end - span), end: range.end };
}

export const zoomView = (chart: LifeChart, view: ChartView, direction: 1 | -1): ChartView =>
  scaleView(chart, view, ZOOM_FACTOR ** direction);

export const scrollView = (chart: LifeChart, view: ChartView, start: number): ChartView => ({
  start,
  end: Math.min(chart.rangeEnd, start + view.end - view.start),
});

/** The attributes of the range input under a chart. */
export const scrollbarOf = ({ rangeStart, rangeEnd }: LifeChart, { start, end }: ChartView) => ({
  min: String(rangeStart),
  max: Math.max(rangeStart, rangeEnd - (end - start)).toFixed(2),
  step: '0.1',
  value: start.toFixed(2),
});
