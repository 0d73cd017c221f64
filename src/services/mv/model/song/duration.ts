import { asRecord } from '@/lib/values';
import { toTrimmedString } from '../fields';

const DURATION_FIELDS = ['duration_ms', 'audio_duration_ms', 'song_duration_ms', 'durationMs', 'duration'];
/**
 * Sources don't specify the unit. Values from here on are taken for milliseconds, since hardly any song is
 * longer than 1000 seconds.
 */
const SMALLEST_MILLISECONDS = 1000;

const LONG_SONG_MS = 60_000;
/** Users with this many MV materials and this many MV works get no advice. */
export const EXPERIENCED_ITEM_COUNT = 2;

/** A length given as seconds, milliseconds or clock text, in whole milliseconds; 0 when unreadable. */
export function parseDurationMs(value: unknown): number {
  const text = toTrimmedString(value);
  const number = Number(text);
  if (Number.isFinite(number) && number > 0) {
    return Math.round(number < SMALLEST_MILLISECONDS ? number * 1000 : number);
  }
  const parts = text.split(':').map(Number);
  if (parts.length < 2 || parts.length > 3 || !parts.every(Number.isFinite)) return 0;
  const seconds = parts.reduce((total, part) => total * 60 + part, 0);
  return Math.max(0, Math.round(seconds * 1000));
}

/** The first length that is found in the song, its metadata or the `further` record; 0 if unknown. */
export function resolveSongDurationMs(song: unknown, further?: unknown): number {
  const sources = [song, asRecord(song).metadata, further].map(asRecord);
  const lengths = sources.flatMap((source) => DURATION_FIELDS.map((field) => parseDurationMs(source[field])));
  return lengths.find(Boolean) ?? 0;
}

/** A long song makes an expensive MV, so newcomers are advised to begin with a short one. */
export function needsSongDurationAdvice(
  durationMs: number,
  materialCount: number,
  workCount: number,
): boolean {
  return (
    [durationMs, materialCount, workCount].every(Number.isFinite) &&
    durationMs > LONG_SONG_MS &&
    Math.min(materialCount, workCount) < EXPERIENCED_ITEM_COUNT
  );
}
