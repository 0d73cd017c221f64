/** In the device's time zone; without a locale, in the device's own format. Empty for an unreadable date. */
export function formatDeviceTime(
  time: string | null | undefined,
  locale?: string,
  parts?: Intl.DateTimeFormatOptions,
): string {
  const date = new Date(time ?? '');
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleString(locale, parts);
}
