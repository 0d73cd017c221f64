import { clamp } from '../numbers';

export interface PeakOptions {
  /**
   * The percentile of the columns' loudness that is drawn at full height, so that a single click doesn't
   * flatten the rest.
   */
  percentile: number;
  /** Values above 1 increase the difference between loud and quiet parts. */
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

/** The most that a phone can show at the highest zoom. A finer waveform would only take longer. */
const MAX_COLUMNS = 8000;
const MAX_COLUMNS_PER_SECOND = 250;
const DECODE_RATE = 8000;
/** Enough to estimate a column's power without reading all its samples. */
const SAMPLES_PER_COLUMN = 80;

/** Decodes a sound and returns the heights of its waveform, from 0 to 1. */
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
