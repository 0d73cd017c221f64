import { seededRandom } from './random';

const RATE = 16_000;
const HEADER_BYTES = 44;
/** Semitones above the root that sound well in any order. */
const SCALE = [0, 2, 4, 7, 9, 12, 14, 16];

/** A plucked melody over a held bass, as WAV: pitch, pace and notes follow from the seed. */
export function synthesizeTune(seed: string, seconds: number): Uint8Array<ArrayBuffer> {
  const random = seededRandom(`tune ${seed}`);
  const root = 130 * 2 ** (Math.floor(random() * 12) / 12);
  const noteSamples = Math.round(RATE * (0.22 + random() * 0.2));
  const count = Math.round(seconds * RATE);
  const samples = new Float32Array(count);

  for (let start = 0; start < count; start += noteSamples) {
    const step = SCALE[Math.floor(random() * SCALE.length)]!;
    const angle = (2 * Math.PI * root * 2 * 2 ** (step / 12)) / RATE;
    const bass = (2 * Math.PI * root) / RATE;
    for (let index = start; index < Math.min(count, start + noteSamples); index++) {
      const fade = Math.exp((-4 * (index - start)) / noteSamples) * Math.min(1, (index - start) / 80);
      const pluck = Math.sin(index * angle) + 0.3 * Math.sin(index * angle * 2);
      samples[index] = 0.4 * fade * pluck + 0.15 * Math.sin(index * bass);
    }
  }
  return encodeWav(samples);
}

function encodeWav(samples: Float32Array): Uint8Array<ArrayBuffer> {
  const dataBytes = samples.length * 2;
  const file = new DataView(new ArrayBuffer(HEADER_BYTES + dataBytes));
  const text = (offset: number, letters: string) =>
    [...letters].forEach((letter, index) => {
      file.setUint8(offset + index, letter.charCodeAt(0));
    });
  text(0, 'RIFF');
  file.setUint32(4, HEADER_BYTES - 8 + dataBytes, true);
  text(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, RATE, true);
  file.setUint32(28, RATE * 2, true);
  file.setUint16(32, 2, true);
  file.setUint16(34, 16, true);
  text(36, 'data');
  file.setUint32(40, dataBytes, true);
  samples.forEach((sample, index) => {
    file.setInt16(HEADER_BYTES + index * 2, Math.max(-1, Math.min(1, sample)) * 32767, true);
  });
  return new Uint8Array(file.buffer);
}
