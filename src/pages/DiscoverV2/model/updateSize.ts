/**
 * Formats a byte count as whole KB below one megabyte, otherwise as MB: 1,572,864 gives `1.5 MB`.
 */
const KILOBYTE = 1024;
const MEGABYTE = KILOBYTE * KILOBYTE;

/** Empty for an unknown size. */
export function formatUpdateSize(bytes: number | null): string {
  // Zero counts as unknown too.
  if (!bytes) return '';
  return bytes < MEGABYTE ? `${Math.round(bytes / KILOBYTE)} KB` : `${(bytes / MEGABYTE).toFixed(1)} MB`;
}
