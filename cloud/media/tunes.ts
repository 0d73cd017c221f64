import { seededRandom } from './random';
import { encodeWav, WAV_RATE as RATE } from './wav';

export const MAX_TUNE_SECONDS = 600;

/** Semitones above the root that sound well in any order. */
const SCALE = [0, 2, 4, 7, 9, 12, 14, 16];
/** The melody swells and ebbs; at one loudness its waveform would be a solid block. */
const GAINS = [0.4, 0.52, 0.64, 0.76, 0.88, 1];
const SWELL_SECONDS = 14;

/** A plucked melody over a held bass, as WAV: pitch, pace and notes follow from the seed. */
export function synthesizeTune(seed: string, seconds: number): Uint8Array<ArrayBuffer> {
  const random = seededRandom(`tune ${seed}`);
  const root = 130 * 2 ** (Math.floor(random() * 12) / 12);
  const noteSamples = Math.round(RATE * (0.22 + random() * 0.2));
  // Each note is computed once and copied: synthesis blocks the server's only thread.
  const notes = SCALE.map((step) => synthesizeNote(root, step, noteSamples));
  const notesByLoudness = GAINS.map((gain) => notes.map((note) => note.map((sample) => sample * gain)));
  const samples = new Int16Array(Math.round(seconds * RATE));
  for (let start = 0; start < samples.length; start += noteSamples) {
    const swell = Math.sin((Math.PI * start) / (SWELL_SECONDS * RATE)) ** 2;
    const loudness = Math.floor(((swell + random()) / 2) * GAINS.length);
    const note = notesByLoudness[loudness]![Math.floor(random() * notes.length)]!;
    samples.set(note.subarray(0, samples.length - start), start);
  }
  return encodeWav(samples);
}

function synthesizeNote(rootHz: number, semitones: number, length: number): Int16Array {
  const melody = (2 * Math.PI * rootHz * 2 * 2 ** (semitones / 12)) / RATE;
  // A whole number of bass periods per note, so that notes join without a click.
  const bass = (2 * Math.PI * Math.round((rootHz * length) / RATE)) / length;
  return Int16Array.from({ length }, (_, index) => {
    const envelope = Math.exp((-4 * index) / length) * Math.min(1, index / 80, (length - index) / 80);
    const pluck = Math.sin(index * melody) + 0.3 * Math.sin(index * melody * 2);
    return (0.4 * envelope * pluck + 0.15 * Math.sin(index * bass)) * 32767;
  });
}
