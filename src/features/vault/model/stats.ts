/**
 * The number of items in a section of the vault: all, those that expire after a day, and
 * those that are saved.
 */
export interface VaultStats {
  total: number;
  pending: number;
  saved: number;
  /** True if only some of the items have been loaded and counted. */
  hasMore?: boolean;
}

export const NO_STATS: VaultStats = { total: 0, pending: 0, saved: 0 };

/** Null if any part is null, because the total is unknown then. */
export const sumStats = (parts: readonly (VaultStats | null)[]): VaultStats | null =>
  parts.reduce(
    (sum, part) =>
      sum &&
      part && {
        total: sum.total + part.total,
        pending: sum.pending + part.pending,
        saved: sum.saved + part.saved,
        hasMore: sum.hasMore || part.hasMore,
      },
    NO_STATS,
  );

export const countText = (count: number, hasMore?: boolean): string => (hasMore ? `${count}+` : `${count}`);

/**
 * Grid units as slots with one decimal. Rounded to whole tenths first, because `toFixed`
 * rounds some halves down.
 */
export const formatGridSlots = (units: number): string => (Math.round(units / 10) / 10).toFixed(1);

/** A memo that is only on this device doesn't count as saved, but doesn't expire either. */
export const memoStats = (entries: readonly { pendingSync?: boolean }[]): VaultStats => ({
  total: entries.length,
  pending: 0,
  saved: entries.filter((entry) => entry.pendingSync !== true).length,
});
