import { fingerprint } from '@/lib/crypto/fingerprint';
import { compareCopies } from '@/lib/state/compareCopies';
import type { LifeChart } from './chart';

/** The fingerprints of a list's charts by their ids, in the list's order. */
export type ChartVersions = Record<string, string>;

export const versionsOf = (charts: LifeChart[]): ChartVersions =>
  Object.fromEntries(charts.map((chart) => [chart.id, fingerprint(chart)]));

/**
 * Joins this device's charts with those saved elsewhere. What only one side has added, changed or deleted since the last
 * common list holds. The charts that both have changed are the `conflicts`, and the `winner` decides about them.
 */
export function joinCharts(
  local: LifeChart[],
  other: LifeChart[],
  known: ChartVersions[],
  winner: 'local' | 'other' = 'local',
): { charts: LifeChart[]; conflicts: LifeChart[] } {
  const [here, there] = [versionsOf(local), versionsOf(other)];
  const isOrderKept = Object.keys(here).join() === Object.keys(known[0] ?? {}).join();
  const ids = new Set(Object.keys(isOrderKept ? { ...there, ...here } : { ...here, ...there }));
  const conflicts: LifeChart[] = [];
  const charts = [...ids].flatMap((id) => {
    const [mine, theirs] = [local, other].map((list) => list.find((chart) => chart.id === id));
    const versions = known.map((list) => list[id] ?? '');
    const state = compareCopies(here[id] ?? '', there[id] ?? '', versions);
    if (state === 'conflict') conflicts.push((mine ?? theirs)!);
    const isReplaced = state === 'outdated' || (state === 'conflict' && winner === 'other');
    return (isReplaced ? theirs : mine) ?? [];
  });
  return { charts, conflicts };
}
