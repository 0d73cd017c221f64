import { FLACDecoder } from '@wasm-audio-decoders/flac';
import { OggVorbisDecoder } from '@wasm-audio-decoders/ogg-vorbis';
import {
  AdtsOutputFormat,
  BufferTarget,
  Conversion,
  OggOutputFormat,
  Output,
  type OutputFormat,
} from 'mediabunny';
import { MPEGDecoder } from 'mpg123-decoder';
import { OggOpusDecoder } from 'ogg-opus-decoder';
import { openMedia, probeAudio } from './probeAudio';
import { synthesizeTune } from './tunes/tunes';
import { decodeWav, type Sound, WAV_RATE } from './wav';

type Bytes = Uint8Array<ArrayBuffer>;

interface Decoded {
  channelData: Float32Array[];
  sampleRate: number;
}

/** For files that can't be measured. */
const ASSUMED_MS = 60_000;

export const secondsOf = async (bytes: Bytes): Promise<number> =>
  ((await probeAudio(bytes))?.durationMs ?? ASSUMED_MS) / 1000;

function resample(values: Float32Array, rate: number): Float32Array {
  const length = Math.floor((values.length * WAV_RATE) / rate);
  return Float32Array.from({ length }, (_, index) => values[Math.floor((index * rate) / WAV_RATE)]!);
}

/** Moves the encoded song into a file that its decoder can read, for example from WebM to Ogg. */
async function repack(bytes: Bytes, format: OutputFormat): Promise<Bytes> {
  const target = new BufferTarget();
  const conversion = await Conversion.init({
    input: openMedia(bytes),
    output: new Output({ format, target }),
    video: { discard: true },
    // An encoded song begins a moment before its first sound.
    copy: { mode: 'forced', shiftTolerance: 1 },
  });
  await conversion.execute();
  return new Uint8Array(target.buffer!);
}

async function decodeWith(
  decoder: MPEGDecoder | FLACDecoder | OggOpusDecoder | OggVorbisDecoder,
  bytes: Bytes,
): Promise<Decoded> {
  await decoder.ready;
  const decoded = decoder instanceof MPEGDecoder ? decoder.decode(bytes) : await decoder.decodeFile(bytes);
  decoder.free();
  return decoded;
}

async function decodeNatively({ buffer }: Bytes): Promise<Decoded> {
  // Not imported above, because on Linux it needs the sound library ALSA, which a server may lack.
  const { OfflineAudioContext } = await import('node-web-audio-api');
  const sound = await new OfflineAudioContext(1, 1, WAV_RATE).decodeAudioData(buffer);
  const channelData = Array.from({ length: sound.numberOfChannels }, (_, i) => sound.getChannelData(i));
  return { channelData, sampleRate: sound.sampleRate };
}

const DECODERS: Record<string, (bytes: Bytes) => Promise<Decoded>> = {
  mp3: (bytes) => decodeWith(new MPEGDecoder(), bytes),
  flac: (bytes) => decodeWith(new FLACDecoder(), bytes),
  opus: async (bytes) => decodeWith(new OggOpusDecoder(), await repack(bytes, new OggOutputFormat())),
  vorbis: async (bytes) => decodeWith(new OggVorbisDecoder(), await repack(bytes, new OggOutputFormat())),
  aac: async (bytes) => decodeNatively(await repack(bytes, new AdtsOutputFormat())),
};

async function decodeCompressed(bytes: Bytes): Promise<Sound | null> {
  const codec = (await probeAudio(bytes))?.codec ?? '';
  const decode = DECODERS[codec] ?? decodeNatively;
  const decoded = await decode(bytes).catch((error) => {
    console.warn('A generated tune replaces a song that cannot be decoded:', error);
  });
  return decoded?.channelData[0]?.length
    ? decoded.channelData.slice(0, 2).map((values) => resample(values, decoded.sampleRate))
    : null;
}

/** A generated tune of the same length replaces a song that can't be decoded. */
export const decodeAudio = async (bytes: Bytes): Promise<Sound> =>
  decodeWav(bytes) ??
  (await decodeCompressed(bytes)) ??
  decodeWav(synthesizeTune(`upload-${bytes.length}`, await secondsOf(bytes)))!;
