import { clamp } from '@/lib/numbers';
import { type ChartPoint, sortedPoints } from './chart';

const MONTHS = 12;

/** A point as the texts of a dialog's fields. */
export interface PointTexts {
  x: string;
  y: string;
}

const finiteOrNull = (value: number): number | null => (Number.isFinite(value) ? value : null);

/** Replaces the digits and marks of a Chinese keyboard: "３。５", "－５". */
const withPlainDigits = (text: string): string =>
  text.normalize('NFKC').replaceAll('。', '.').replaceAll('−', '-');

/** Many keyboards offer only a comma. */
const withPoint = (text: string): string => withPlainDigits(text).replaceAll(',', '.');

/** Refuses commas, because "1,000" is a thousand for some people and one for others. */
export const parseDecimal = (text: string): number | null =>
  finiteOrNull(Number.parseFloat(withPlainDigits(text).includes(',') ? '' : withPlainDigits(text)));

/** The start or end of a chart, in decimal years. */
export const parseYears = (text: string): number | null => parseDecimal(withPoint(text));

/** Reads "year.month": "8.5" is year 8, month 5, and "8.10" is year 8, month 10. */
export function parseXInput(text: string): number | null {
  const [year = '', month = ''] = withPoint(text).trim().split('.');
  const months = month ? clamp(Number.parseInt(month, 10), 1, MONTHS) : 0;
  return finiteOrNull(Number.parseInt(year, 10) + months / MONTHS);
}

export function fmtX(x: number): string {
  const year = Math.floor(x);
  const month = Math.round((x - year) * MONTHS);
  return month % MONTHS === 0 ? String(year + month / MONTHS) : `${year}.${month}`;
}

export const fmtY = (y: number | null): string => (y === null ? '' : String(Number(y.toFixed(2))));

/** Short enough for the chart's margin: "10万", "100k". */
export const fmtYTick = (y: number, language: string): string =>
  Math.abs(y) < 1000
    ? fmtY(y)
    : new Intl.NumberFormat(language || undefined, { notation: 'compact', maximumFractionDigits: 1 })
        .format(y)
        .replace('K', 'k');

export function parsePoint(texts: PointTexts): ChartPoint | null {
  const [x, y] = [parseXInput(texts.x), parseDecimal(texts.y)];
  return x === null || y === null ? null : { x, y };
}

/** Null if one of them can't be read. */
export function parsePoints(rows: PointTexts[]): ChartPoint[] | null {
  const points = rows.flatMap((row) => parsePoint(row) ?? []);
  return points.length === rows.length ? points : null;
}

export const pointRows = (points: ChartPoint[]): PointTexts[] =>
  sortedPoints(points).map(({ x, y }) => ({ x: fmtX(x), y: fmtY(y) }));
