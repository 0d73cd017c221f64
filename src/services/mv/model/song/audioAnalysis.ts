import { clamp } from '@/lib/numbers';
import {
  nonNegativeInt,
  oneOf,
  optionalNumber,
  optionalRecord,
  optionalText,
  roundedNumber,
  toFiniteNumber,
  toStringList,
  toText,
} from '../fields';
import { aliased, each, listOf, optional, recordOf, textOr } from '../schema';

const MIN_ANALYSIS_ZOOM = 1;
const MAX_ANALYSIS_ZOOM = 4;
const ZOOM_STEPS_PER_UNIT = 20;

const numbers = <const Key extends string>(...keys: Key[]) => each(toFiniteNumber, keys);
const numberedId = (prefix: string) => textOr((position) => `${prefix}${position}`);

const readAnalysis = recordOf({
  schema_version: toText,
  detector_version: aliased('schema_version', toText),
  ...each(optionalText, ['audio_hash', 'codec']),
  ...each(nonNegativeInt, ['duration_ms', 'sample_rate', 'channels', 'bitrate']),
  loudness: optionalRecord,
  strongest_window: optional(
    recordOf({ ...each(nonNegativeInt, ['start_ms', 'end_ms']), ...numbers('normalized') }),
  ),
  spectral: optional(recordOf({ mean_centroid_hz: (value) => optionalNumber(value) ?? null })),
  energy_curve: listOf(recordOf(numbers('time_ms', 'rms', 'normalized'))),
  tempo_candidates: listOf(recordOf(numbers('bpm', 'confidence'))),
  beats: listOf(
    recordOf({
      id: numberedId('beat_'),
      downbeat: (value) => Boolean(value),
      ...numbers('time_ms', 'confidence'),
    }),
  ),
  downbeats: listOf(recordOf({ id: numberedId('downbeat_'), ...numbers('time_ms', 'confidence') })),
  onsets: listOf(recordOf({ id: numberedId('onset_'), ...numbers('time_ms', 'strength') })),
  sections: listOf(
    recordOf({
      id: numberedId('S'),
      label: toText,
      ...numbers('start_ms', 'end_ms', 'energy', 'confidence'),
    }),
  ),
  silence_fades: listOf(
    recordOf({ id: numberedId('silence_'), type: textOr(() => 'silence'), ...numbers('start_ms', 'end_ms') }),
  ),
  warnings: toStringList,
});

/** The measured structure of a song: beats, sections and energy. */
export type MvAudioAnalysis = ReturnType<typeof readAnalysis>;

export function normalizeAudioAnalysis(value: unknown): MvAudioAnalysis | null {
  const analysis = readAnalysis(value);
  return analysis.schema_version.trim() ? analysis : null;
}

const readTask = recordOf({
  task_id: toText,
  song_id: optionalText,
  status: oneOf(['running', 'succeeded', 'failed'], 'queued'),
  progress: (value) => clamp(roundedNumber(value), 0, 100),
  ...each(toText, ['error_code', 'error_message']),
});

export type MvAudioAnalysisTask = ReturnType<typeof readTask>;

export function normalizeAudioAnalysisTask(value: unknown): MvAudioAnalysisTask | null {
  const task = readTask(value);
  return task.task_id.trim() ? task : null;
}

export const clampAnalysisZoom = (zoom: number): number =>
  Math.round(clamp(zoom, MIN_ANALYSIS_ZOOM, MAX_ANALYSIS_ZOOM) * ZOOM_STEPS_PER_UNIT) / ZOOM_STEPS_PER_UNIT;
