import { type ChartPoint, getChartRange, isPlain, type LifeChart, sortedPoints } from './chart';

const MERGED_SAMPLES = 200;
/** Without a limit, edited data whose merged charts all refer to each other would take factorial time. */
const MAX_SOURCE_VISITS = 1000;

/** Cosine-eased between points, flat beyond them. The points must be sorted. */
function interpolateWave(points: ChartPoint[], x: number): number {
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last) return 0;
  if (x <= first.x) return first.y;
  if (x >= last.x) return last.y;
  const index = points.findIndex((point) => point.x >= x);
  const [from = first, to = last] = [points[index - 1], points[index]];
  const eased = (1 - Math.cos((Math.PI * (x - from.x)) / (to.x - from.x))) / 2;
  return from.y + (to.y - from.y) * eased;
}

/** The plain charts that a chart consists of. Missing sources and circular references are ignored. */
export function plainSources(chart: LifeChart, charts: LifeChart[]): LifeChart[] {
  let visits = 0;
  function collect(current: LifeChart | undefined, path: string[]): LifeChart[] {
    if (!current || path.includes(current.id) || ++visits > MAX_SOURCE_VISITS) return [];
    if (isPlain(current)) return [current];
    const sources = (current.sourceIds ?? []).map((id) => charts.find((other) => other.id === id));
    return sources.flatMap((source) => collect(source, [...path, current.id]));
  }
  return collect(chart, []);
}

/** A chart's value as a function of x. Sources are looked up and sorted once, not for each sample. */
export function waveOf(chart: LifeChart, charts: LifeChart[]): (x: number) => number {
  const curves = plainSources(chart, charts).map(({ points }) => sortedPoints(points));
  return (x) => curves.reduce((sum, points) => sum + interpolateWave(points, x), 0);
}

function sampleValues(chart: LifeChart, charts: LifeChart[]): number[] {
  if (isPlain(chart)) return chart.points.map(({ y }) => y);
  const { start, span } = getChartRange(chart);
  const wave = waveOf(chart, charts);
  return Array.from({ length: MERGED_SAMPLES + 1 }, (_, index) =>
    wave(start + (span * index) / MERGED_SAMPLES),
  );
}

/** Computed from the whole chart, so that the scale doesn't change while the user zooms. */
export function computeYRange(chart: LifeChart, charts: LifeChart[]): { min: number; max: number } {
  const values = sampleValues(chart, charts);
  if (values.length === 0) return { min: 0, max: 10 };
  const [low, high] = [Math.min(...values), Math.max(...values)];
  const pad = Math.max(0.15 * (high - low), 1);
  return { min: Math.floor((low - pad) * 10) / 10, max: Math.ceil((high + pad) * 10) / 10 };
}
