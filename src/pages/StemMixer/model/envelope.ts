import { clamp } from '@/lib/numbers';
import { type EnvelopePoint, envelopeValueAt } from '@/services/music/model/gain';

export const MAX_ENVELOPE_GAIN = 4;
export const DEFAULT_ENVELOPE: EnvelopePoint[] = [
  { t: 0, v: 1 },
  { t: 1, v: 1 },
];

const SAMPLES = 200;
const MIN_SIGMA_SAMPLES = 0.15;

/** One point for each sample on the way, so that a quick stroke leaves no gaps. The start itself is left out. */
export function strokePoints(from: EnvelopePoint, to: EnvelopePoint): EnvelopePoint[] {
  const steps = Math.max(1, Math.ceil(Math.abs(to.t - from.t) * (SAMPLES - 1)));
  return Array.from({ length: steps }, (_, index) => {
    const share = (index + 1) / steps;
    return { t: from.t + (to.t - from.t) * share, v: from.v + (to.v - from.v) * share };
  });
}

/** Resamples the envelope and pulls it towards the stroke's value, with a Gaussian falloff around its position. */
export function applyEnvelopeBrush(
  envelope: EnvelopePoint[],
  stroke: EnvelopePoint,
  spanPercent: number,
): EnvelopePoint[] {
  const centre = Math.round(stroke.t * (SAMPLES - 1));
  const sigma = Math.max(MIN_SIGMA_SAMPLES, ((spanPercent / 100) * SAMPLES) / 2);
  return Array.from({ length: SAMPLES }, (_, index) => {
    const t = index / (SAMPLES - 1);
    const weight = Math.exp(-((index - centre) ** 2) / (2 * sigma ** 2));
    return {
      t,
      v: clamp(envelopeValueAt(envelope, t) * (1 - weight) + stroke.v * weight, 0, MAX_ENVELOPE_GAIN),
    };
  });
}
