/** `t` is a position in the sound, from 0 to 1, and `v` a gain factor. Lists are sorted by `t`. */
export interface EnvelopePoint {
  t: number;
  v: number;
}

export const dbToGain = (decibels: number): number => 10 ** (decibels / 20);

/** Linear between the points, constant before the first and after the last one. An empty envelope gives 1. */
export function envelopeValueAt(envelope: readonly EnvelopePoint[], position: number): number {
  if (envelope.length === 0) return 1;
  let low = 0;
  let high = envelope.length - 1;
  if (position <= envelope[low]!.t) return envelope[low]!.v;
  if (position >= envelope[high]!.t) return envelope[high]!.v;
  // A binary search, because this runs for every peak in every frame.
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (envelope[middle]!.t < position) low = middle;
    else high = middle;
  }
  const from = envelope[low]!;
  const to = envelope[high]!;
  return from.v + ((to.v - from.v) * (position - from.t)) / (to.t - from.t);
}
