import OpusScript from 'opusscript';
import { type Sound, WAV_RATE } from '../wav';

export const PACKET_MS = 40;

const PACKET_SAMPLES = (WAV_RATE * PACKET_MS) / 1000;
const BYTES_PER_SAMPLE = 2;
const FULL_SCALE = 32_767;
const BITS_PER_SECOND = 48_000;

/** The first seconds of a sound as Opus packets, mixed down to mono. Silence follows a shorter one. */
export function encodeOpus(sound: Sound, seconds: number): Buffer[] {
  const encoder = new OpusScript(WAV_RATE, 1, OpusScript.Application.AUDIO);
  encoder.setBitrate(BITS_PER_SECOND);
  const levelAt = (index: number) =>
    sound.reduce((sum, channel) => sum + (channel[index] ?? 0), 0) / sound.length;
  const packets = Array.from({ length: Math.ceil((seconds * 1000) / PACKET_MS) }, (_, packet) => {
    const samples = Buffer.alloc(PACKET_SAMPLES * BYTES_PER_SAMPLE);
    for (let i = 0; i < PACKET_SAMPLES; i++) {
      const level = Math.max(-1, Math.min(1, levelAt(packet * PACKET_SAMPLES + i)));
      samples.writeInt16LE(Math.round(level * FULL_SCALE), i * BYTES_PER_SAMPLE);
    }
    return encoder.encode(samples, PACKET_SAMPLES);
  });
  encoder.delete();
  return packets;
}
