import { decodeAudio } from '../../../media/decodeAudio';
import type { Sound } from '../../../media/wav';
import { encodeAudio, type RenderedAudio } from './audioFiles';
import { applyGain, cut, durationMsOf, shiftAndStretch } from './effects';

export interface Edit {
  pitch_semitones: number;
  key_shift_semitones: number;
  tempo_ratio: number;
  gain_db: number;
  fade_in_seconds: number;
  fade_out_seconds: number;
  trim_start_seconds: number;
  trim_end_seconds?: number;
}

async function edited(file: Uint8Array<ArrayBuffer>, edit: Edit): Promise<Sound | null> {
  const trimmed = cut(await decodeAudio(file), edit.trim_start_seconds, edit.trim_end_seconds ?? Infinity);
  if (durationMsOf(trimmed) === 0) return null;
  const shifted = shiftAndStretch(trimmed, edit.pitch_semitones + edit.key_shift_semitones, edit.tempo_ratio);

  const longestFade = edit.fade_in_seconds && edit.fade_out_seconds ? 0.5 : 1;
  const share = (seconds: number) => Math.min(longestFade, (seconds * 1000) / durationMsOf(shifted));
  return applyGain(shifted, edit.gain_db, [
    { t: 0, v: 0 },
    { t: share(edit.fade_in_seconds), v: 1 },
    { t: 1 - share(edit.fade_out_seconds), v: 1 },
    { t: 1, v: 0 },
  ]);
}

/** Null when the trimmed range lies outside the song. */
export async function renderEdit(file: Uint8Array<ArrayBuffer>, edit: Edit): Promise<RenderedAudio | null> {
  const sound = await edited(file, edit);
  return sound && encodeAudio(sound);
}

/** A part of the edited song; `startSeconds` is a position in the original song. */
export async function renderPreview(
  file: Uint8Array<ArrayBuffer>,
  edit: Edit,
  startSeconds: number,
  durationSeconds: number,
): Promise<RenderedAudio | null> {
  const start = Math.max(0, startSeconds - edit.trim_start_seconds);
  const sound = await edited(file, edit);
  return (
    sound && encodeAudio(cut(sound, start / edit.tempo_ratio, (start + durationSeconds) / edit.tempo_ratio))
  );
}
