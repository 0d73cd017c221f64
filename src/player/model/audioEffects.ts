import { clamp } from '@/lib/numbers';

const PRESET_KEYS = ['off', 'vocal', 'bass', 'clarity', 'warm', 'spatial', 'night'] as const;

export type AudioEffectPreset = (typeof PRESET_KEYS)[number];

/** The labels are in the `common` namespace. The native player defines how a preset sounds. */
export const AUDIO_EFFECT_PRESETS = PRESET_KEYS.map((key) => ({
  key,
  labelKey: `player.audio_effect_presets.${key}` as const,
  descriptionKey: `player.audio_effect_desc.${key}` as const,
}));

export const isAudioEffectPreset = (value: unknown): value is AudioEffectPreset =>
  PRESET_KEYS.some((key) => key === value);

export const toAudioEffectPreset = (value: unknown): AudioEffectPreset =>
  isAudioEffectPreset(value) ? value : 'off';

/** Applies the preset unchanged. */
export const DEFAULT_INTENSITY = 1;
const MAX_INTENSITY = 1.8;
const BOOST_RANGE = 0.8;

/** The slider runs from minus this to plus this, with the default intensity at 0. */
export const SLIDER_STEPS = 10;

export const clampEffectIntensity = (intensity: number): number =>
  Number.isFinite(intensity) ? clamp(intensity, 0, MAX_INTENSITY) : DEFAULT_INTENSITY;

export function sliderToIntensity(value: number): number {
  const step = Number.isFinite(value) ? clamp(value, -SLIDER_STEPS, SLIDER_STEPS) : 0;
  const intensity =
    step <= 0 ? (step + SLIDER_STEPS) / SLIDER_STEPS : 1 + (step / SLIDER_STEPS) * BOOST_RANGE;
  return clampEffectIntensity(intensity);
}

export function intensityToSlider(value: number): number {
  const intensity = clampEffectIntensity(value);
  const step =
    intensity <= 1 ? intensity * SLIDER_STEPS - SLIDER_STEPS : ((intensity - 1) / BOOST_RANGE) * SLIDER_STEPS;
  // Avoids -0, the result of rounding a small negative number.
  return Math.round(step) || 0;
}

export const formatSliderValue = (value: number): string => (value > 0 ? `+${value}` : String(value));
