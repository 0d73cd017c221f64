import { encodeSound, type Sound } from '../../../media/wav';
import { durationMsOf } from './effects';

export interface RenderedAudio {
  bytes: Uint8Array<ArrayBuffer>;
  durationMs: number;
}

export const encodeAudio = (sound: Sound): RenderedAudio => ({
  bytes: encodeSound(sound),
  durationMs: durationMsOf(sound),
});
