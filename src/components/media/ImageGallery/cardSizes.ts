import type { CSSProperties } from 'react';

const COLUMN_COUNTS = [2, 3, 4] as const;
export type ColumnCount = (typeof COLUMN_COUNTS)[number];

export const nextColumnCount = (columns: ColumnCount): ColumnCount =>
  columns === 4 ? 2 : columns === 3 ? 4 : 3;

const FACTORS: Record<ColumnCount, number> = { 2: 1, 3: 0.86, 4: 0.72 };

/** Sizes in pixels for two columns, and their minimum. */
const sizes: Record<`--ag-${string}`, [base: number, least?: number]> = {
  '--ag-badge-offset': [6],
  '--ag-badge-inset-y': [2, 1],
  '--ag-badge-inset-x': [6, 4],
  '--ag-badge-radius': [3, 2],
  '--ag-badge-font': [9, 7],
  '--ag-bar-inset-y': [6, 4],
  '--ag-bar-inset-x': [8, 5],
  '--ag-date-font': [9, 7],
  '--ag-save-inset-y': [2, 1],
  '--ag-save-inset-x': [10, 6],
  '--ag-save-radius': [3, 2],
  '--ag-save-font': [9, 7],
  '--ag-saving-width': [58],
  '--ag-check-offset': [8],
  '--ag-check-size': [22],
  '--ag-check-border': [2, 1],
  '--ag-check-icon': [14],
};

/** The elements on the cards shrink with the cards. */
export function cardSizes(columns: ColumnCount): CSSProperties {
  const entries = Object.entries(sizes).map(([name, [base, least = 0]]) => {
    return [name, `${Math.max(least, Math.round(base * FACTORS[columns]))}px`];
  });
  return { ...Object.fromEntries(entries), gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` };
}
