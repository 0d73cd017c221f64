/*
 * Checks zone labels with their UTC offsets, first with the offset names of the platform, then
 * with a formatter that refuses them so that the offset has to be measured. The clock is fixed
 * because the offset depends on the date.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { formatTimeZoneLabel } from './timeZoneLabels';

const summer = '2026-07-01T00:30:00Z';
const winter = '2026-01-01T00:30:00Z';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  [summer, 'America/Los_Angeles', 'Los Angeles (UTC-7)'],
  [winter, 'America/Los_Angeles', 'Los Angeles (UTC-8)'],
  [summer, 'Asia/Kolkata', 'Kolkata (UTC+5:30)'],
  [summer, 'UTC', 'UTC (UTC)'],
  [summer, 'America/Port_of_Spain', 'Port of_Spain (UTC-4)'],
  [summer, 'Mars/Olympus', 'Olympus (UTC)'],
])('on %s %s reads %s', (date, zone, label) => {
  vi.useFakeTimers({ now: new Date(date) });
  expect(formatTimeZoneLabel(zone)).toBe(label);
});

// Measured offsets have two digits for hours and minutes, so UTC reads "UTC+00:00" here. An
// unknown zone fails in both ways and leaves plain "UTC".
test.each([
  ['Asia/Kolkata', 'UTC+05:30'],
  ['America/Los_Angeles', 'UTC-07:00'],
  ['UTC', 'UTC+00:00'],
  ['Mars/Olympus', 'UTC'],
])('a web view that knows no offset names measures that of %s', async (zone, offset) => {
  vi.useFakeTimers({ now: new Date(summer) });
  class OlderFormat extends Intl.DateTimeFormat {
    constructor(locale: string, options: Intl.DateTimeFormatOptions) {
      // Only formatters that ask for a zone name fail; the measuring one doesn't ask and still
      // works.
      if (options.timeZoneName) throw new RangeError('Value shortOffset out of range');
      super(locale, options);
    }
  }
  vi.stubGlobal('Intl', { DateTimeFormat: OlderFormat });
  // Imports the module again, without its cached formatters.
  vi.resetModules();
  const { formatUtcOffset } = await import('./timeZoneLabels');
  expect(formatUtcOffset(zone)).toBe(offset);
});
