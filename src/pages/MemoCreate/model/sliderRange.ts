import { clamp } from '@/lib/numbers';

export interface SliderRange {
  min: number;
  max: number;
  step: number;
}

/** Enough for every step in use; it only removes the noise of binary fractions. */
const DECIMALS = 4;

/** Clamps first, so a limit that is no multiple of the step is never reached. */
export const snapToRange = (value: number, { min, max, step }: SliderRange): number =>
  Number((Math.round(clamp(value, min, max) / step) * step).toFixed(DECIMALS));

export const sliderText = (value: number, { step }: SliderRange): string => value.toFixed(step >= 1 ? 0 : 2);
