import { clamp } from '@/lib/numbers';

export const CONTROLS = {
  pitch: { min: -4, max: 4, step: 0.5, initial: 0 },
  keyShift: { min: -6, max: 6, step: 0.5, initial: 0 },
  tempo: { min: 0.5, max: 2, step: 0.01, initial: 1 },
  gain: { min: -24, max: 12, step: 0.5, initial: 0 },
  fadeIn: { min: 0, max: 5, step: 0.1, initial: 0 },
  fadeOut: { min: 0, max: 5, step: 0.1, initial: 0 },
} as const;

export type ControlKey = keyof typeof CONTROLS;
export type Controls = Record<ControlKey, number>;

export const CONTROL_KEYS = Object.keys(CONTROLS) as ControlKey[];

export const mapControls = (valueFor: (key: ControlKey) => number): Controls =>
  Object.fromEntries(CONTROL_KEYS.map((key) => [key, valueFor(key)])) as Controls;

export const DEFAULT_CONTROLS = mapControls((key) => CONTROLS[key].initial);

export function quantizeControl(key: ControlKey, value: number): number {
  const { min, max, step } = CONTROLS[key];
  if (!Number.isFinite(value)) return min;
  return Number(clamp(Math.round(value / step) * step, min, max).toFixed(4));
}

/**
 * The ranges of tempo and gain below and above the default differ, but the default is still in the
 * slider's middle.
 */
export const CENTERED_SLIDER = { min: 0, max: 100, step: 1 };
const MIDDLE = CENTERED_SLIDER.max / 2;

export function toCenteredSlider(key: ControlKey, value: number): number {
  const { min, max, initial } = CONTROLS[key];
  const reach = value <= initial ? initial - min : max - initial;
  return MIDDLE + (MIDDLE * (clamp(value, min, max) - initial)) / reach;
}

export function fromCenteredSlider(key: ControlKey, position: number): number {
  const { min, max, initial } = CONTROLS[key];
  const reach = position <= MIDDLE ? initial - min : max - initial;
  return quantizeControl(key, initial + (reach * (position - MIDDLE)) / MIDDLE);
}
