import { DEFAULT_SPAN_YEARS, getChartRange, type LifeChart, uid, validRange } from './chart';
import { parseYears } from './notation';

/** The create dialog's fields. */
export interface ChartTexts {
  name: string;
  start: string;
  end: string;
}

export function plainChart(texts: ChartTexts, defaultName: string, colorIdx: number): LifeChart {
  const start = parseYears(texts.start) ?? 0;
  return {
    id: uid(),
    name: texts.name.trim() || defaultName,
    points: [{ x: start, y: 0 }],
    type: 'normal',
    ...validRange(start, parseYears(texts.end) ?? DEFAULT_SPAN_YEARS),
    colorIdx,
  };
}

/** The name and the range are fixed at the merge; only the values follow later changes of the sources. */
export function mergedChart(sourceIds: string[], charts: LifeChart[], colorIdx: number): LifeChart {
  const sources = sourceIds.map((id) => charts.find((chart) => chart.id === id));
  const ranges = sources.map(getChartRange);
  return {
    id: uid(),
    name: sources.map((source) => source?.name ?? '?').join(' + '),
    points: [],
    type: 'merged',
    sourceIds: [...sourceIds],
    rangeStart: Math.min(...ranges.map(({ start }) => start)),
    rangeEnd: Math.max(...ranges.map(({ end }) => end)),
    colorIdx,
  };
}

/** The dragged chart takes the target's former position. Null when nothing would move. */
export function reordered(charts: LifeChart[], draggedId: string, targetId: string): LifeChart[] | null {
  const dragged = charts.find(({ id }) => id === draggedId);
  const position = charts.findIndex(({ id }) => id === targetId);
  if (!dragged || position < 0 || draggedId === targetId) return null;
  const others = charts.filter((chart) => chart !== dragged);
  return [...others.slice(0, position), dragged, ...others.slice(position)];
}

/** Keeps the order in which the ids were picked. */
export const toggled = (ids: string[], id: string): string[] =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];
