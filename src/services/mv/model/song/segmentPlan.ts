import { twoDigits } from '@/lib/numbers';
import { nonNegativeInt, oneOf, recordOrNull, toFiniteNumber, toStringList, toText } from '../fields';
import { normalizeMusicMode, normalizeToleranceMs, normalizeUnitLevel } from '../plans/productionOptions';
import { each, positionedListOf, recordOf, textOr } from '../schema';

const readSegment = recordOf({
  id: textOr((position) => `seg_${twoDigits(position)}`),
  section_id: toText,
  ...each(nonNegativeInt, ['start_ms', 'end_ms']),
  anchor_ids: toStringList,
  lyric_range: recordOrNull,
  energy_level: normalizeUnitLevel,
  motion_level: oneOf(['low', 'high'], 'medium'),
  tolerance_ms: normalizeToleranceMs,
  technical_basis: toStringList,
});

const readLyricLine = recordOf({
  id: textOr((position) => `lyric_${position}`),
  ...each(toFiniteNumber, ['start_ms', 'end_ms']),
  text: toText,
  source: textOr(() => 'lrc'),
});

const readPlan = recordOf({
  schema_version: textOr(() => 'audio-analysis-v1'),
  audio_analysis_version: toText,
  revision: nonNegativeInt,
  confirmed: (value) => Boolean(value),
  music_mode: normalizeMusicMode,
  lyric_lines: positionedListOf(readLyricLine),
  segments: positionedListOf(readSegment),
});

export type MvSegment = ReturnType<typeof readSegment>;
/** A division of the song that is based only on its audio, before any script exists. */
export type MvSegmentPlan = ReturnType<typeof readPlan>;

export function normalizeSegmentPlan(value: unknown): MvSegmentPlan | null {
  const plan = readPlan(value);
  return plan.segments.length > 0 ? plan : null;
}
