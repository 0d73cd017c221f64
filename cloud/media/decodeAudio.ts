import { FLACDecoder } from '@wasm-audio-decoders/flac';
import { MPEGDecoder } from 'mpg123-decoder';
import { probeAudio } from './probeAudio';
import { synthesizeTune } from './tunes/tunes';
import { decodeWav, type Sound, WAV_RATE } from './wav';

type Bytes = Uint8Array<ArrayBuffer>;

/** For files whose header doesn't state their length. */
const ASSUMED_MS = 60_000;

export const secondsOf = (bytes: Bytes): number => (probeAudio(bytes)?.durationMs ?? ASSUMED_MS) / 1000;

function resample(values: Float32Array, rate: number): Float32Array {
  const length = Math.floor((values.length * WAV_RATE) / rate);
  return Float32Array.from({ length }, (_, index) => values[Math.floor((index * rate) / WAV_RATE)]!);
}

async function decodeCompressed(bytes: Bytes): Promise<Sound | null> {
  const codec = probeAudio(bytes)?.codec;
  if (codec !== 'mp3' && codec !== 'flac') return null;
  const decoder = codec === 'mp3' ? new MPEGDecoder() : new FLACDecoder();
  await decoder.ready;
  const { channelData, sampleRate } =
    decoder instanceof MPEGDecoder ? decoder.decode(bytes) : await decoder.decodeFile(bytes);
  decoder.free();
  return channelData[0]?.length
    ? channelData.slice(0, 2).map((values) => resample(values, sampleRate))
    : null;
}

/** Decodes WAV, MP3 and FLAC. A generated tune of the same length replaces any other format. */
export const decodeAudio = async (bytes: Bytes): Promise<Sound> =>
  decodeWav(bytes) ??
  (await decodeCompressed(bytes)) ??
  decodeWav(synthesizeTune(`upload-${bytes.length}`, secondsOf(bytes)))!;
