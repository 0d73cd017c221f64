/** The sample rate of all audio that these services generate. */
export const WAV_RATE = 16_000;

const HEADER_BYTES = 44;
const BYTES_PER_SAMPLE = 2;
const FULL_SCALE = 32_767;
const PCM_FORMAT = 1;

/** One array for each channel, all of the same length, at `WAV_RATE`; full scale is 1. */
export type Sound = Float32Array[];

/** `samples` contains the channels interleaved. */
export function encodeWav(samples: Int16Array, channels = 1): Uint8Array<ArrayBuffer> {
  const dataBytes = samples.length * BYTES_PER_SAMPLE;
  const file = new DataView(new ArrayBuffer(HEADER_BYTES + dataBytes));
  const text = (offset: number, letters: string) =>
    [...letters].forEach((letter, index) => {
      file.setUint8(offset + index, letter.charCodeAt(0));
    });
  text(0, 'RIFF');
  file.setUint32(4, HEADER_BYTES - 8 + dataBytes, true);
  text(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, PCM_FORMAT, true);
  file.setUint16(22, channels, true);
  file.setUint32(24, WAV_RATE, true);
  file.setUint32(28, WAV_RATE * channels * BYTES_PER_SAMPLE, true);
  file.setUint16(32, channels * BYTES_PER_SAMPLE, true);
  file.setUint16(34, 8 * BYTES_PER_SAMPLE, true);
  text(36, 'data');
  file.setUint32(40, dataBytes, true);
  new Int16Array(file.buffer, HEADER_BYTES).set(samples);
  return new Uint8Array(file.buffer);
}

export function encodeSound(sound: Sound): Uint8Array<ArrayBuffer> {
  const samples = new Int16Array(sound[0]!.length * sound.length);
  for (const [channel, values] of sound.entries()) {
    for (let i = 0; i < values.length; i += 1) {
      samples[i * sound.length + channel] = Math.max(-1, Math.min(1, values[i]!)) * FULL_SCALE;
    }
  }
  return encodeWav(samples, sound.length);
}

/** Reads mono or stereo 16-bit PCM; null for any other file. */
export function decodeWav(bytes: Uint8Array): Sound | null {
  const file = Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (file.length < HEADER_BYTES || file.toString('latin1', 8, 16) !== 'WAVEfmt ') return null;
  const [channels, rate] = [file.readUInt16LE(22), file.readUInt32LE(24)];
  const isPcm16 = file.readUInt16LE(20) === PCM_FORMAT && file.readUInt16LE(34) === 8 * BYTES_PER_SAMPLE;
  if (!isPcm16 || ![1, 2].includes(channels) || rate < WAV_RATE / 2) return null;

  const dataStart = file.indexOf('data') + 8;
  const frameBytes = channels * BYTES_PER_SAMPLE;
  const length = Math.floor((Math.floor((file.length - dataStart) / frameBytes) * WAV_RATE) / rate);
  if (length < 1) return null;
  return Array.from({ length: channels }, (_, channel) => {
    const values = new Float32Array(length);
    for (let i = 0; i < length; i += 1) {
      const frame = Math.floor((i * rate) / WAV_RATE);
      values[i] = file.readInt16LE(dataStart + frame * frameBytes + channel * BYTES_PER_SAMPLE) / FULL_SCALE;
    }
    return values;
  });
}
