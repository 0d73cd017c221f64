import { twoDigits } from '@/lib/numbers';

/** The zones that the user can choose from. */
export const COMMON_TIME_ZONES: readonly string[] = [
  'Asia/Shanghai',
  'Asia/Hong_Kong',
  'Asia/Taipei',
  'Asia/Tokyo',
  'Asia/Seoul',
  'Asia/Singapore',
  'Asia/Bangkok',
  'Asia/Kolkata',
  'Asia/Dubai',
  'Europe/London',
  'Europe/Paris',
  'Europe/Berlin',
  'Europe/Moscow',
  'America/New_York',
  'America/Chicago',
  'America/Denver',
  'America/Los_Angeles',
  'America/Sao_Paulo',
  'America/Mexico_City',
  'Australia/Sydney',
  'Pacific/Auckland',
  'Africa/Cairo',
  'Africa/Lagos',
];

/** Cached, because creating a formatter is slow, and a list of zones needs one for each. */
const offsetFormats = new Map<string, Intl.DateTimeFormat>();

/** "GMT+5:30", or null in web views that don't know this form yet. */
function shortOffsetName(zone: string, now: Date): string | null {
  try {
    const format =
      offsetFormats.get(zone) ??
      new Intl.DateTimeFormat('en-US', { timeZone: zone, timeZoneName: 'shortOffset' });
    offsetFormats.set(zone, format);
    const name = format.formatToParts(now).find(({ type }) => type === 'timeZoneName')?.value;
    return name?.startsWith('GMT') ? name : null;
  } catch {
    return null;
  }
}

/** Minutes by which the zone's clocks are ahead of UTC. */
function measuredOffset(zone: string, now: Date): number {
  const format = new Intl.DateTimeFormat('en-US', {
    timeZone: zone,
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
  });
  const shown = Object.fromEntries(format.formatToParts(now).map(({ type, value }) => [type, Number(value)]));
  const { year, month, day, hour, minute, second } = shown as Record<string, number>;
  const wallClock = Date.UTC(year!, month! - 1, day, hour, minute, second);
  return Math.round((wallClock - now.getTime()) / 60_000);
}

/** The zone's current offset: "UTC+8", "UTC+5:30" or "UTC". */
export function formatUtcOffset(zone: string): string {
  const now = new Date();
  const name = shortOffsetName(zone, now);
  if (name) return name.replace('GMT', 'UTC').replace(/\+0$/, '');
  try {
    const offset = measuredOffset(zone, now);
    const minutes = Math.abs(offset);
    const clock = [Math.floor(minutes / 60), minutes % 60].map(twoDigits);
    return `UTC${offset < 0 ? '-' : '+'}${clock.join(':')}`;
  } catch {
    return 'UTC';
  }
}

/** "Los Angeles (UTC-7)". */
export function formatTimeZoneLabel(zone: string): string {
  const city = zone.slice(zone.lastIndexOf('/') + 1).replace('_', ' ');
  return `${city} (${formatUtcOffset(zone)})`;
}
