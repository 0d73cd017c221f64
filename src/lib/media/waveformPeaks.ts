import { clamp } from '../numbers';

export interface PeakOptions {
  /** The loudness, among all columns, that counts as full height; a single click then flattens nothing. */
  percentile: number;
  /** Above 1, loud and quiet parts stand further apart. */
  contrast: number;
  /** How much a column follows its loudest sample rather than its average power. */
  peakWeight: number;
  /** The height of a full column. */
  outputScale: number;
}

export interface WaveformPeaks {
  peaks: Float32Array[];
  duration: number;
}

/** What a phone's width shows at the closest look; a finer waveform costs time that nobody sees. */
const MAX_COLUMNS = 8000;
const MAX_COLUMNS_PER_SECOND = 250;
const DECODE_RATE = 8000;
/** Enough samples of a column to know its power. */
const SAMPLES_PER_COLUMN = 80;

/** Decodes a sound and gives the heights of its waveform, from 0 to 1. */
export async function computeWaveformPeaks(audio: Blob, options: PeakOptions): Promise<WaveformPeaks> {
  const decoder = new OfflineAudioContext(1, 1, DECODE_RATE);
  const sound = await decoder.decodeAudioData(await audio.arrayBuffer());
  return { peaks: [columnHeights(sound, options)], duration: sound.duration };
}

function columnHeights(sound: AudioBuffer, options: PeakOptions): Float32Array {
  const columns = clamp(Math.ceil(sound.duration * MAX_COLUMNS_PER_SECOND), 1, MAX_COLUMNS);
  const channels = Array.from({ length: sound.numberOfChannels }, (_, i) => sound.getChannelData(i));
  const loudness = new Float32Array(columns);
  for (let column = 0; column < columns; column += 1) {
    const from = Math.floor((column * sound.length) / columns);
    const to = Math.max(from + 1, Math.floor(((column + 1) * sound.length) / columns));
    for (const samples of channels) {
      const found = columnLoudness(samples, from, to, options.peakWeight);
      if (found > loudness[column]!) loudness[column] = found;
    }
  }
  const full = loudness.slice().sort()[Math.floor((columns - 1) * options.percentile)] || 1;
  return loudness.map((value) => Math.min(1, value / full) ** options.contrast * options.outputScale);
}

function columnLoudness(samples: Float32Array, from: number, to: number, peakWeight: number): number {
  const step = Math.max(1, Math.ceil((to - from) / SAMPLES_PER_COLUMN));
  let peak = 0;
  let power = 0;
  let count = 0;
  for (let i = from; i < to; i += step) {
    const value = Math.abs(samples[i]!);
    if (value > peak) peak = value;
    power += value * value;
    count += 1;
  }
  return peakWeight * peak + (1 - peakWeight) * Math.sqrt(power / count);
}
