/** What a section of the vault holds: all its items, those kept for a day only, and those saved. */
export interface VaultStats {
  total: number;
  pending: number;
  saved: number;
  /** Only a part of them has been loaded and counted. */
  hasMore?: boolean;
}

export const NO_STATS: VaultStats = { total: 0, pending: 0, saved: 0 };

/** Null when a part is: what couldn't be read has no number. */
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

/** Grid units as slots with one decimal. Rounded as whole tenths, since `toFixed` rounds some halves down. */
export const formatGridSlots = (units: number): string => (Math.round(units / 10) / 10).toFixed(1);

/** A memo that is only on this device isn't stored yet, and doesn't expire either. */
export const memoStats = (entries: readonly { pendingSync?: boolean }[]): VaultStats => ({
  total: entries.length,
  pending: 0,
  saved: entries.filter((entry) => entry.pendingSync !== true).length,
});
