/*
 * Normalizes the audio measurements that several plans embed. Known fields are read into fixed
 * shapes and laid over the raw record, which carries the unknown fields along.
 */
import { asList, isRecord, type JsonRecord } from '@/lib/values';
import { recordList, roundedNumber, toFiniteNumber, toTrimmedString, trimmedTextList } from '../fields';
import { each, listOf, omitUndefined, optional, recordOf } from '../schema';

const METRIC_GROUPS = ['tempo', 'rhythm', 'dynamics', 'spectral', 'editing_metrics'] as const;

const readKnownFields = recordOf({
  ...each(
    optional((group): JsonRecord => ({ ...group })),
    METRIC_GROUPS,
  ),
  lyrics: optional((lyrics) => ({
    ...lyrics,
    lines: recordList(lyrics.lines),
    phrase_end_times_ms: asList(lyrics.phrase_end_times_ms).map(roundedNumber),
  })),
  technical_basis: trimmedTextList,
  cue_points: listOf(
    recordOf({
      id: toTrimmedString,
      time_ms: roundedNumber,
      type: toTrimmedString,
      strength: toFiniteNumber,
    }),
    (cue) => cue.id,
  ),
});

/** The audio of a span of the song. Unknown fields are sent back to the server unchanged. */
export type MvAudioProfile = Partial<ReturnType<typeof readKnownFields>> & JsonRecord;

/**
 * Undefined for the groups that may be unreadable, to cover their raw values in the merge below.
 */
const UNREADABLE_GROUPS = Object.fromEntries([...METRIC_GROUPS, 'lyrics'].map((key) => [key, undefined]));

export function normalizeAudioProfile(value: unknown): MvAudioProfile {
  // Returns before the readers run, which would otherwise add empty lists to an empty profile.
  if (!isRecord(value) || Object.keys(value).length === 0) return {};
  // The order matters: raw fields, then the blanks, then what could be read. A tempo of 90 isn't a
  // record, so its blank remains and is removed, while an unknown mood survives.
  return omitUndefined({ ...value, ...UNREADABLE_GROUPS, ...readKnownFields(value) });
}
