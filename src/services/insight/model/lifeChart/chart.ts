import { asList, asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';

export interface ChartPoint {
  x: number;
  y: number;
}

/** Stored on the device and in the profile; `x` is in years. */
export interface LifeChart {
  id: string;
  name: string;
  /** In the order in which they were added; empty for a merged chart. */
  points: ChartPoint[];
  type: 'normal' | 'merged';
  /** The charts that a merged chart adds up. The id of a deleted chart stays in the list. */
  sourceIds?: string[];
  rangeStart: number;
  rangeEnd: number;
  colorIdx: number;
}

export const DEFAULT_SPAN_YEARS = 80;
const FALLBACK_RANGE = { start: 0, end: 100 };

const paletteEntry = (main: string, rgb: string, lightAlpha = 0.1) => ({
  main,
  light: `rgba(${rgb},${lightAlpha})`,
  glow: `rgba(${rgb},.35)`,
});

/** Charts store an index into this list, so its order must not change. */
export const PALETTE = [
  paletteEntry('#5bc8fa', '91,200,250', 0.12),
  paletteEntry('#EC4899', '236,72,153'),
  paletteEntry('#14B8A6', '20,184,166'),
  paletteEntry('#F59E0B', '245,158,11'),
  paletteEntry('#8B5CF6', '139,92,246'),
  paletteEntry('#EF4444', '239,68,68'),
  paletteEntry('#06B6D4', '6,182,212'),
  paletteEntry('#84CC16', '132,204,22'),
];

export const colorFor = (index: number) => PALETTE[index % PALETTE.length]!;

let idCounter = Date.now();
export const uid = (): string => `c${idCounter++}`;

export const isPlain = (chart: LifeChart): boolean => chart.type !== 'merged';

export const sortedPoints = (points: ChartPoint[]): ChartPoint[] => [...points].sort((a, b) => a.x - b.x);

export function getChartRange(chart: LifeChart | undefined) {
  const { start, end } = chart ? { start: chart.rangeStart, end: chart.rangeEnd } : FALLBACK_RANGE;
  return { start, end, span: end - start };
}

export const validRange = (start: number, end: number) => ({
  rangeStart: start,
  rangeEnd: end > start ? end : start + DEFAULT_SPAN_YEARS,
});

const isNumber = (value: unknown): value is number => Number.isFinite(value);

function readChart(record: JsonRecord, id: string, colorIdx: number): LifeChart {
  const { rangeStart, rangeEnd } = record;
  const isMerged = record.type === 'merged';
  return {
    id,
    name: asText(record.name),
    points: asList(record.points)
      .map(asRecord)
      .flatMap(({ x, y }) => (isNumber(x) && isNumber(y) ? { x, y } : [])),
    type: isMerged ? 'merged' : 'normal',
    ...(isMerged && { sourceIds: asList(record.sourceIds).map(asText) }),
    ...validRange(
      isNumber(rangeStart) ? rangeStart : FALLBACK_RANGE.start,
      isNumber(rangeEnd) ? rangeEnd : FALLBACK_RANGE.end,
    ),
    colorIdx,
  };
}

/** Reads a stored list: gives every chart a valid colour, and repairs values that no dialog accepts. */
export function normalizeChartColors(stored: unknown[]): { charts: LifeChart[]; nextColor: number } {
  const ids = new Set<string>();
  let nextColor = 0;
  const charts = stored.filter(isRecord).map((record) => {
    const storedId = asText(record.id);
    const id = storedId && !ids.has(storedId) ? storedId : uid();
    ids.add(id);
    const wanted = isNumber(record.colorIdx) ? Math.abs(Math.trunc(record.colorIdx)) : null;
    const colorIdx = (wanted ?? nextColor) % PALETTE.length;
    nextColor = wanted === null ? nextColor + 1 : Math.max(nextColor, colorIdx + 1);
    return readChart(record, id, colorIdx);
  });
  return { charts, nextColor };
}
