import { decodeAudio } from '../decodeAudio';
import { decodeWav, encodeSound, WAV_RATE } from '../wav';
import { LOWEST_KEY } from './arrange';
import { placeOf } from './derivedSeeds';
import { findBeats, findMajorKey, levelOf } from './listening';
import { synthesizeTune } from './tunes';

/** Tempos change, so only a part of the recording is measured. */
const MEASURED_SECONDS = 60;
const FADE_SECONDS = 0.05;

/**
 * Renders a tune in the key and on the beats of a recording, as WAV. For a seed of `passageSeed`, this replaces only the
 * passage of the recording.
 */
export async function playAlong(
  seed: string,
  seconds: number,
  file: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer>> {
  const recording = await decodeAudio(file);
  const [song] = recording;
  const [, passageStart, passageEnd] = /^redo(\d+)x(\d+)x/.exec(seed)?.map((ms) => Number(ms) / 1000) ?? [];
  const from = passageStart ?? placeOf(seed, seconds).start;
  const measuredFrom = Math.max(0, Math.min(from, song!.length / WAV_RATE - MEASURED_SECONDS));
  const heard = song!.subarray(measuredFrom * WAV_RATE, (measuredFrom + MEASURED_SECONDS) * WAV_RATE);
  const { bpm, offset } = findBeats(heard);
  const key = (findMajorKey(heard) - (LOWEST_KEY % 12) + 12) % 12;

  const [tune] = decodeWav(synthesizeTune(`bpm${bpm}-key${key}-scalemajor-${seed}`, seconds))!;
  const delay = Math.round(((measuredFrom + offset) % (60 / bpm)) * WAV_RATE);
  if (passageEnd === undefined) return encodeSound([tune!.map((_, i) => tune![i - delay] ?? 0)]);

  const gain = levelOf(song!) / levelOf(tune!) || 1;
  const [first, last] = [Math.round(from * WAV_RATE), Math.round(passageEnd * WAV_RATE)];
  const fadeSamples = FADE_SECONDS * WAV_RATE;
  for (const values of recording) {
    for (let i = first; i < Math.min(last, values.length); i += 1) {
      const share = Math.min(1, (i - first) / fadeSamples, (last - i) / fadeSamples);
      values[i] = (1 - share) * values[i]! + share * gain * (tune![i - delay] ?? 0);
    }
  }
  return encodeSound(recording);
}
