const BUCKETS = 1200;
/** Keeps silence from being scaled up. */
const MIN_LOUDEST = 0.0001;

/** The loudest sample of each bucket, scaled so that the loudest bucket is 1. */
export function computePeaks(buffer: AudioBuffer): Float32Array {
  const peaks = new Float32Array(BUCKETS);
  for (let channel = 0; channel < buffer.numberOfChannels; channel += 1) {
    const samples = buffer.getChannelData(channel);
    for (let bucket = 0; bucket < BUCKETS; bucket += 1) {
      const from = Math.floor((bucket * samples.length) / BUCKETS);
      const to = Math.max(from + 1, Math.floor(((bucket + 1) * samples.length) / BUCKETS));
      let peak = peaks[bucket]!;
      for (let i = from; i < to; i += 1) {
        const level = Math.abs(samples[i]!);
        if (level > peak) peak = level;
      }
      peaks[bucket] = peak;
    }
  }
  const loudest = Math.max(MIN_LOUDEST, ...peaks);
  return peaks.map((peak) => peak / loudest);
}

export const smoothPeaks = (peaks: Float32Array): Float32Array =>
  peaks.map((peak, index) => {
    const count = index === 0 || index === peaks.length - 1 ? 2 : 3;
    return ((peaks[index - 1] ?? 0) + peak + (peaks[index + 1] ?? 0)) / count;
  });
