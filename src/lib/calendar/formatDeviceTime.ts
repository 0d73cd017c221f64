/** In the device's time zone, and without a locale in its own format; empty for an unreadable date. */
export function formatDeviceTime(
  time: string | null | undefined,
  locale?: string,
  parts?: Intl.DateTimeFormatOptions,
): string {
  const date = new Date(time ?? '');
  return Number.isNaN(date.getTime()) ? '' : date.toLocaleString(locale, parts);
}
