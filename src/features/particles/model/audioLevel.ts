import { randomBetween } from '@/lib/numbers';

const PHASE_PER_FRAME = 0.016;
const MAX_LEVEL = 0.75;

/** Simulates an audio level that varies like speech. Each call advances one frame. */
export function syntheticAudioLevel(): () => number {
  let phase = 0;
  const partial = (weight: number, frequency: number, shift: number) =>
    weight * Math.abs(Math.sin(frequency * phase + shift));
  return () => {
    phase += PHASE_PER_FRAME * randomBetween(0.5, 2);
    return MAX_LEVEL * Math.min(1, partial(0.55, 2.3, 0) + partial(0.35, 3.7, 1.2) + partial(0.2, 5.1, 2.7));
  };
}
