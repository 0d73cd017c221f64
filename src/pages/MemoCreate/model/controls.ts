/*
 * Defines the ranges of the sliders for a look and for the stage, and the names of the pixel and
 * texture styles. `pixelStyleParams` turns a raw number into a valid style together with the glow
 * that belongs to it.
 */
import type { ParticleParams } from '@/features/particles/model/params';
import { clamp } from '@/lib/numbers';
import type { SliderRange } from './sliderRange';

export interface ParamSlider extends SliderRange {
  /** Shown for a look that lacks the field; `min` by default. */
  fallback?: number;
}

const fine = (min: number, max: number): ParamSlider => ({ min, max, step: 0.01 });

/**
 * `satisfies` rejects a key that is no field of a look, but keeps the exact set of keys, so
 * `PARAM_SLIDERS.density` is known to exist while a field without a slider is a type error.
 */
export const PARAM_SLIDERS = {
  pointSize: fine(0.1, 3),
  exposure: fine(0.1, 3),
  density: { min: 50, max: 1000, step: 20 },
  pixelGap: { ...fine(0, 0.45), fallback: 0.12 },
  dustScatter: fine(0, 4),
  planarSpread: fine(0, 3),
  inwardSpread: fine(0, 3),
  flameExtend: fine(0, 4),
  dispersion: fine(0, 4),
  waveAmp: fine(0, 3),
  waveFreq: fine(0, 4),
  speed: fine(0, 3),
  waveDamp: fine(0, 1),
  textureAmount: fine(0, 1.5),
  contrast: fine(0.5, 3),
  colorShift: fine(0, 6.28),
  cameraDistance: { min: 5, max: 35, step: 0.1, fallback: 25 },
} satisfies Partial<Record<keyof ParticleParams, ParamSlider>>;

export const DANCE_STRENGTH_RANGE: SliderRange = { min: 0, max: 10, step: 0.1 };
export const DENSITY_FALLOFF_RANGE: SliderRange = { min: 0, max: 60, step: 1 };

/** A style is stored as its index. */
export const PIXEL_STYLES = [
  'dot',
  'square',
  'relief',
  'round',
  'diamond',
  'led',
  'outline',
  'cross',
] as const;
export const TEXTURE_STYLES = ['none', 'fabric', 'sand', 'relief', 'water'] as const;

/** Dots and LEDs glow; the solid styles cover each other. */
export function pixelStyleParams(value: number): Pick<ParticleParams, 'pixelStyle' | 'pixelGlow'> {
  // The value is rounded first and then limited, so the index has a name: 5.2 becomes 5, which is
  // "led" and glows, and 8 becomes 7, which is "cross" and doesn't.
  const pixelStyle = clamp(Math.round(value), 0, PIXEL_STYLES.length - 1);
  const name = PIXEL_STYLES[pixelStyle];
  return { pixelStyle, pixelGlow: name === 'dot' || name === 'led' ? 1 : 0 };
}
