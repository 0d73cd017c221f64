import { clamp } from '@/lib/numbers';

export interface SliderRange {
  min: number;
  max: number;
  step: number;
}

/** Enough for every step in use; rounding only removes floating-point noise. */
const DECIMALS = 4;

/** Clamps before rounding, so a limit that isn't a multiple of the step is never reached. */
export const snapToRange = (value: number, { min, max, step }: SliderRange): number =>
  Number((Math.round(clamp(value, min, max) / step) * step).toFixed(DECIMALS));

export const sliderText = (value: number, { step }: SliderRange): string => value.toFixed(step >= 1 ? 0 : 2);
