import { probeAudio } from '../../../media/probeAudio';
import { synthesizeTune } from '../../../media/tunes/tunes';
import { decodeWav, encodeSound, type Sound } from '../../../media/wav';
import { durationMsOf } from './effects';

type Bytes = Uint8Array<ArrayBuffer>;

export interface RenderedAudio {
  bytes: Bytes;
  durationMs: number;
}

/** For files whose header doesn't state their length. */
const ASSUMED_MS = 60_000;

export const secondsOf = (bytes: Bytes): number => (probeAudio(bytes)?.durationMs ?? ASSUMED_MS) / 1000;

/** Compressed files can't be decoded here, so a generated tune of the same length replaces them. */
export const decodeAudio = (bytes: Bytes): Sound =>
  decodeWav(bytes) ?? decodeWav(synthesizeTune(`upload-${bytes.length}`, secondsOf(bytes)))!;

export const encodeAudio = (sound: Sound): RenderedAudio => ({
  bytes: encodeSound(sound),
  durationMs: durationMsOf(sound),
});
