import { WAV_RATE } from '../wav';
import { semitonesOf } from './harmony';

// Estimates of a recording's tempo and key, just good enough to play along.

const HOP_SAMPLES = 160;
const HOP_SECONDS = HOP_SAMPLES / WAV_RATE;
/** Twice or half the tempo has the same beats, so the range needs no other ones. */
const [MIN_BPM, MAX_BPM] = [75, 150];
const FRAME_SAMPLES = 4096;
const [LOWEST_PITCH, HIGHEST_PITCH] = [48, 84];

export const levelOf = (samples: Float32Array): number =>
  Math.sqrt(samples.reduce((sum, value) => sum + value * value, 0) / samples.length);

const framesOf = (samples: Float32Array, length: number): Float32Array[] =>
  Array.from({ length: Math.floor(samples.length / length) }, (_, index) =>
    samples.subarray(index * length, (index + 1) * length),
  );

/** The tempo, and the seconds until the first beat: where sounds begin most regularly. */
export function findBeats(samples: Float32Array): { bpm: number; offset: number } {
  const levels = framesOf(samples, HOP_SAMPLES).map((frame) => Math.log(levelOf(frame) + 0.003));
  const rises = levels.map((level, index) => Math.max(0, level - (levels[index - 1] ?? level)));
  let best = { bpm: 100, offset: 0, regularity: 0 };
  for (let bpm = MIN_BPM; bpm < MAX_BPM; bpm += 1) {
    const beat = 60 / bpm / HOP_SECONDS;
    const count = Math.floor(rises.length / beat) - 1;
    for (let first = 0; first < beat; first += 1) {
      let sum = 0;
      for (let index = 0; index < count; index += 1) {
        const at = Math.round(first + index * beat);
        sum += rises[at]! + rises[at + 1]!;
      }
      const regularity = sum / count;
      if (regularity > best.regularity) best = { bpm, offset: first * HOP_SECONDS, regularity };
    }
  }
  return best;
}

/** How strongly a pitch sounds, by the Goertzel algorithm. */
function strengthOf(frame: Float32Array, pitch: number): number {
  const turn = 2 * Math.cos((2 * Math.PI * 440 * 2 ** ((pitch - 69) / 12)) / WAV_RATE);
  let [last, before] = [0, 0];
  for (const value of frame) [last, before] = [value + turn * last - before, last];
  return Math.sqrt(Math.max(0, last * last + before * before - turn * last * before));
}

/** The pitch class, from 0 for C, whose major scale has the notes that sound most. */
export function findMajorKey(samples: Float32Array): number {
  const strengths = new Array<number>(12).fill(0);
  for (const frame of framesOf(samples, FRAME_SAMPLES)) {
    for (let pitch = LOWEST_PITCH; pitch < HIGHEST_PITCH; pitch += 1) {
      strengths[pitch % 12]! += strengthOf(frame, pitch);
    }
  }
  const fitOf = (key: number) =>
    [0, 1, 2, 3, 4, 5, 6].reduce((sum, step) => sum + strengths[(key + semitonesOf('major', step)) % 12]!, 0);
  return strengths.reduce((best, _, key) => (fitOf(key) > fitOf(best) ? key : best), 0);
}
