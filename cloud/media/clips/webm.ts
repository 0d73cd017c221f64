import {
  BufferTarget,
  EncodedAudioPacketSource,
  EncodedPacket,
  EncodedVideoPacketSource,
  Output,
  WebMOutputFormat,
} from 'mediabunny';
import type { Size } from '../ratios';
import { PACKET_MS } from './soundtrack';

/** A VP8 key frame. */
export interface Frame {
  timeMs: number;
  data: Uint8Array;
}

const OPUS_RATE_HZ = 48_000;
/** Decoders drop this much from the start, so the first packet begins before zero. */
const PRE_SKIP_SECONDS = 312 / OPUS_RATE_HZ;
/** Version 1, mono, 312 samples of pre-skip, 48 kHz, no gain, no channel mapping. */
const OPUS_HEAD = Buffer.concat([Buffer.from('OpusHead'), Buffer.from('0101380180bb0000000000', 'hex')]);

/** A seekable WebM file. The Opus packets of `sound` are repeated until its end. */
export async function muxWebm(
  frames: Frame[],
  sound: Buffer[],
  { width, height }: Size,
  seconds: number,
): Promise<Uint8Array<ArrayBuffer>> {
  const target = new BufferTarget();
  const output = new Output({ format: new WebMOutputFormat(), target });
  const video = new EncodedVideoPacketSource('vp8');
  output.addVideoTrack(video, { decoderConfig: { codec: 'vp8', codedWidth: width, codedHeight: height } });
  const audio = new EncodedAudioPacketSource('opus');
  const opus = { codec: 'opus', sampleRate: OPUS_RATE_HZ, numberOfChannels: 1, description: OPUS_HEAD };
  output.addAudioTrack(audio, { decoderConfig: opus });
  await output.start();

  for (const { timeMs, data } of frames) await video.add(new EncodedPacket(data, 'key', timeMs / 1000, 0));
  const durationMs = Math.round(seconds * 1000);
  for (let timeMs = 0; timeMs < durationMs; timeMs += PACKET_MS) {
    const data = sound[(timeMs / PACKET_MS) % sound.length]!;
    const lengthMs = Math.min(PACKET_MS, durationMs - timeMs);
    await audio.add(new EncodedPacket(data, 'key', timeMs / 1000 - PRE_SKIP_SECONDS, lengthMs / 1000));
  }
  await output.finalize();
  return new Uint8Array(target.buffer!);
}
