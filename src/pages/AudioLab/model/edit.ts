import { clamp } from '@/lib/numbers';
import { dbToGain } from '@/services/music/model/gain';
import type { Controls } from './controls';

export const MIN_SEGMENT_SECONDS = 0.25;
const MAX_PREVIEW_SECONDS = 15;
const TRIM_TOLERANCE_SECONDS = 0.05;
const MAX_GAIN = 4;

/** Everything that shapes the sound. Times are seconds of the source; a duration of 0 means unknown. */
export interface Edit extends Controls {
  sourceUrl: string;
  trimStart: number;
  trimEnd: number;
  duration: number;
}

export interface Segment {
  start: number;
  end: number;
}

const isTrimmed = ({ trimStart, trimEnd, duration }: Edit): boolean =>
  duration > 0 &&
  trimEnd > trimStart &&
  (trimStart > TRIM_TOLERANCE_SECONDS || trimEnd < duration - TRIM_TOLERANCE_SECONDS);

function trimSegment({ trimStart, trimEnd, duration }: Edit): Segment {
  const start = clamp(trimStart, 0, duration);
  return { start, end: clamp(trimEnd || duration, start, duration) };
}

/** The part that plays from the cursor on. At the end it starts again. Null if the part is too short. */
export function playbackSegment(edit: Edit, time: number): Segment | null {
  const whole = isTrimmed(edit) ? trimSegment(edit) : { start: 0, end: edit.duration };
  if (whole.end - whole.start < Math.min(MIN_SEGMENT_SECONDS, edit.duration)) return null;
  const canContinue = whole.start <= time && whole.end - time >= MIN_SEGMENT_SECONDS;
  return canContinue ? { start: time, end: whole.end } : whole;
}

/**
 * The linear gain at a time of the source. Fades are measured in seconds as heard, that is, after
 * the tempo change.
 */
export function gainEnvelopeAt(edit: Edit, time: number): number {
  const { fadeIn, fadeOut, tempo } = edit;
  const { start, end } = trimSegment(edit);
  const longestFade = (end - start) / tempo / (fadeIn > 0 && fadeOut > 0 ? 2 : 1);
  const fade = (seconds: number, sourceDistance: number) => {
    const length = Math.min(seconds, longestFade);
    return length > 0 ? clamp(sourceDistance / tempo / length, 0, 1) : 1;
  };
  const factor = Math.min(fade(fadeIn, time - start), fade(fadeOut, end - time));
  return Math.min(MAX_GAIN, dbToGain(edit.gain) * factor);
}

/** The edit in the format of the server's renderer. */
export const renderFields = (edit: Edit) => ({
  source_url: edit.sourceUrl,
  pitch_semitones: edit.pitch,
  key_shift_semitones: edit.keyShift,
  tempo_ratio: edit.tempo,
  gain_db: edit.gain,
  fade_in_seconds: edit.fadeIn,
  fade_out_seconds: edit.fadeOut,
  ...(isTrimmed(edit) && { trim_start_seconds: edit.trimStart, trim_end_seconds: edit.trimEnd }),
  output_format: 'mp3',
});

export const previewFields = (edit: Edit, { start, end }: Segment) => ({
  ...renderFields(edit),
  preview_start_seconds: start,
  preview_duration_seconds: clamp(end - start, MIN_SEGMENT_SECONDS, MAX_PREVIEW_SECONDS),
});

export const mp3DisplayName = (title: string, fallback: string): string =>
  `${title.trim().replace(/\.[a-z0-9]{2,5}$/i, '') || fallback}.mp3`;
