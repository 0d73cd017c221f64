/*
 * Keeps the time-zone choice on the device and works out which zone applies. Reading checks the
 * mode but not the zones; these are checked when the effective zone is resolved, so a stored zone
 * that this platform doesn't know is passed over there.
 */
import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, asText } from '@/lib/values';
import { isValidTimeZone } from './clientTimeZone';

export type TimeZoneMode = 'auto' | 'manual';

/** The device's copy of the account's choice. */
export interface TimeZonePreference {
  mode: TimeZoneMode;
  preferredTimeZone: string | null;
  detectedTimeZone: string | null;
  /** ISO-8601. */
  updatedAt: string;
}

export const validZone = (zone: unknown): string | null =>
  typeof zone === 'string' && isValidTimeZone(zone) ? zone : null;

export const timeZoneMode = (value: unknown): TimeZoneMode | null =>
  value === 'auto' || value === 'manual' ? value : null;

/**
 * Without a known mode the whole record reads as null. Empty zones become null, and a missing time
 * becomes the time of reading.
 */
const preference = storedRecord<TimeZonePreference>('vesaro-timezone', (parsed) => {
  const stored = asRecord(parsed);
  const mode = timeZoneMode(stored.mode);
  return (
    mode && {
      mode,
      preferredTimeZone: asText(stored.preferredTimeZone) || null,
      detectedTimeZone: asText(stored.detectedTimeZone) || null,
      updatedAt: asText(stored.updatedAt) || new Date().toISOString(),
    }
  );
});

export const readTimeZonePreference = (): TimeZonePreference | null => preference.read();

export const saveTimeZonePreference = (value: TimeZonePreference): boolean => preference.write(value);

/** The zone that the user has chosen, else the device's last known zone, else its current one, else UTC. */
export function resolveEffectiveTimeZone(zones: {
  mode: TimeZoneMode;
  preferredTimeZone: string | null;
  lastDetectedTimeZone: string | null;
  deviceTimeZone: string | null;
}): string {
  // In auto mode a preferred zone is ignored even if it is set. In manual mode an invalid one
  // falls through to the detected zones.
  const chosen = zones.mode === 'manual' ? validZone(zones.preferredTimeZone) : null;
  return chosen ?? validZone(zones.lastDetectedTimeZone) ?? validZone(zones.deviceTimeZone) ?? 'UTC';
}
