import { ALL_FORMATS, BufferSource, Input } from 'mediabunny';

export interface AudioFormat {
  codec: string;
  durationMs: number;
  sampleRate: number;
  channels: number;
}

const MIN_FILE_BYTES = 44;
const MP3_SAMPLE_RATES = [44_100, 48_000, 32_000];
const MPEG1_KBPS = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
const MPEG2_KBPS = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];
/** By the header's two version bits: MPEG 2.5, reserved, MPEG 2, MPEG 1. */
const MP3_RATE_DIVISORS = [4, 0, 2, 1];
const AAC_SAMPLE_RATES = [
  96_000, 88_200, 64_000, 48_000, 44_100, 32_000, 24_000, 22_050, 16_000, 12_000, 11_025, 8000,
];
const AAC_FRAME_SAMPLES = 1024;
/** The first bytes of M4A, Ogg and WebM files. */
const CONTAINER = /^(?:.{4}ftyp|OggS|.E\xdf\xa3)/s;

export const openMedia = (bytes: Uint8Array): Input =>
  new Input({ source: new BufferSource(bytes), formats: ALL_FORMATS });

/** Reads the length and format of a WAV, FLAC, Ogg, WebM, M4A, AAC or MP3 file; null for anything else. */
export async function probeAudio(bytes: Uint8Array): Promise<AudioFormat | null> {
  const file = withoutId3(Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength));
  if (file.length < MIN_FILE_BYTES) return null;
  const start = file.toString('latin1', 0, 8);
  const probe = CONTAINER.test(start) ? probeContainer : (PROBES[start.slice(0, 4)] ?? probeFrames);
  const format = await probe(file);
  const hasLength = format && Number.isFinite(format.durationMs) && format.durationMs >= 1;
  return hasLength ? { ...format, durationMs: Math.round(format.durationMs) } : null;
}

function withoutId3(file: Buffer): Buffer {
  if (file.toString('latin1', 0, 3) !== 'ID3') return file;
  const tagBytes = file.subarray(6, 10).reduce((size, sevenBits) => size * 128 + sevenBits, 0);
  return file.subarray(10 + tagBytes);
}

function probeWav(file: Buffer): AudioFormat {
  const dataBytes = file.length - (file.indexOf('data') + 8);
  return {
    codec: 'pcm',
    durationMs: (dataBytes / file.readUInt32LE(28)) * 1000,
    sampleRate: file.readUInt32LE(24),
    channels: file.readUInt16LE(22),
  };
}

/** STREAMINFO packs 20 bits of sample rate, 3 of channels, 5 of bit depth and 36 of sample count. */
function probeFlac(file: Buffer): AudioFormat {
  const packed = file.readBigUInt64BE(18);
  const sampleRate = Number(packed >> 44n);
  return {
    codec: 'flac',
    durationMs: (Number(BigInt.asUintN(36, packed)) / sampleRate) * 1000,
    sampleRate,
    channels: Number((packed >> 41n) & 7n) + 1,
  };
}

/** Measures the packets, because a recording may not state its length. */
async function probeContainer(file: Buffer): Promise<AudioFormat | null> {
  try {
    const track = await openMedia(file).getPrimaryAudioTrack();
    if (!track) return null;
    return {
      codec: (await track.getCodec()) ?? 'unknown',
      durationMs: (await track.computeDuration()) * 1000,
      sampleRate: await track.getSampleRate(),
      channels: await track.getNumberOfChannels(),
    };
  } catch {
    return null; // The file is damaged.
  }
}

interface Frame extends Omit<AudioFormat, 'durationMs'> {
  samples: number;
  bytes: number;
}

/** Reads every frame of an MP3 or plain AAC file, since the bit rate may vary. */
function probeFrames(file: Buffer): AudioFormat | null {
  // Some encoders put padding before the first frame.
  const start = Math.max(0, file.indexOf(0xff));
  const frameAt = mp3FrameAt(file, start) ? mp3FrameAt : aacFrameAt;
  const first = frameAt(file, start);
  if (!first) return null;
  let samples = 0;
  for (let offset = start, frame: Frame | null = first; frame; frame = frameAt(file, offset)) {
    samples += frame.samples;
    offset += frame.bytes;
  }
  const { codec, sampleRate, channels } = first;
  return { codec, durationMs: (samples / sampleRate) * 1000, sampleRate, channels };
}

function aacFrameAt(file: Buffer, offset: number): Frame | null {
  if (offset + 7 > file.length || (file.readUInt16BE(offset) & 0xfff6) !== 0xfff0) return null;
  const header = file.readUInt32BE(offset + 2);
  const sampleRate = AAC_SAMPLE_RATES[(header >>> 26) & 15];
  const bytes = (header >>> 5) & 0x1fff;
  if (!sampleRate || bytes < 7) return null;
  return { codec: 'aac', sampleRate, samples: AAC_FRAME_SAMPLES, bytes, channels: (header >>> 22) & 7 };
}

function mp3FrameAt(file: Buffer, offset: number): Frame | null {
  if (offset + 4 > file.length) return null;
  const header = file.readUInt32BE(offset);
  const bits = (shift: number, count: number) => (header >>> shift) & (2 ** count - 1);
  const isLayer3 = bits(21, 11) === 0x7ff && bits(17, 2) === 1;
  const divisor = MP3_RATE_DIVISORS[bits(19, 2)];
  const baseRate = MP3_SAMPLE_RATES[bits(10, 2)];
  const kbps = (divisor === 1 ? MPEG1_KBPS : MPEG2_KBPS)[bits(12, 4)];
  if (!isLayer3 || !divisor || !baseRate || !kbps) return null;

  const sampleRate = baseRate / divisor;
  const samples = divisor === 1 ? 1152 : 576;
  const bytes = Math.floor(((samples / 8) * kbps * 1000) / sampleRate) + bits(9, 1);
  return { codec: 'mp3', sampleRate, samples, bytes, channels: bits(6, 2) === 3 ? 1 : 2 };
}

/** By the first four letters of the file. */
const PROBES: Record<string, (file: Buffer) => AudioFormat | null> = {
  RIFF: probeWav,
  fLaC: probeFlac,
};
