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

/** Reads the length and format of a WAV, FLAC, M4A or MP3 file from its headers; null for anything else. */
export function probeAudio(bytes: Uint8Array): AudioFormat | null {
  const file = withoutId3(Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength));
  if (file.length < MIN_FILE_BYTES) return null;
  const magic = file.toString('latin1', 0, 4);
  const probe = magic === 'RIFF' ? probeWav : magic === 'fLaC' ? probeFlac : probeMp3;
  const format = file.toString('latin1', 4, 8) === 'ftyp' ? probeM4a(file) : probe(file);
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

/** The media header gives the length in samples, and the sample entry the number of channels. */
function probeM4a(file: Buffer): AudioFormat | null {
  const header = file.indexOf('mdhd');
  const entry = file.indexOf('mp4a', header);
  if (header < 0 || entry < header + 24 || entry + 22 > file.length || file[header + 4] !== 0) return null;
  const sampleRate = file.readUInt32BE(header + 16);
  const durationMs = (file.readUInt32BE(header + 20) / sampleRate) * 1000;
  return { codec: 'aac', durationMs, sampleRate, channels: file.readUInt16BE(entry + 20) };
}

/** Reads every frame, since the bit rate may vary. */
function probeMp3(file: Buffer): AudioFormat | null {
  const first = mp3FrameAt(file, 0);
  if (!first) return null;
  let samples = 0;
  for (let offset = 0, frame: typeof first | null = first; frame; frame = mp3FrameAt(file, offset)) {
    samples += frame.samples;
    offset += frame.bytes;
  }
  const { sampleRate, channels } = first;
  return { codec: 'mp3', durationMs: (samples / sampleRate) * 1000, sampleRate, channels };
}

function mp3FrameAt(file: Buffer, offset: number) {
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
  return { sampleRate, samples, bytes, channels: bits(6, 2) === 3 ? 1 : 2 };
}
