/*
 * Keeps the chosen preset and one intensity per preset in the device's storage. Both are checked
 * on reading, since the stored text may hold anything.
 */
import { readText, storedRecord, writeText } from '@/lib/storage/storedRecord';
import { asRecord } from '@/lib/values';
import {
  type AudioEffectPreset,
  clampEffectIntensity,
  DEFAULT_INTENSITY,
  isAudioEffectPreset,
  toAudioEffectPreset,
} from '../model/audioEffects';

/** Stored for the device and not for the account, because it depends on the speakers. */
const PRESET_KEY = 'vesaro_android_audio_effect_preset';

type Intensities = Partial<Record<AudioEffectPreset, number>>;

const intensities = storedRecord<Intensities>('vesaro_android_audio_effect_intensity_map', (parsed) => {
  const valid: Intensities = {};
  for (const [key, value] of Object.entries(asRecord(parsed))) {
    // Entries are checked one by one: a bad one is dropped and the others stay, while 5 for bass
    // becomes 1.8.
    if (isAudioEffectPreset(key) && typeof value === 'number') valid[key] = clampEffectIntensity(value);
  }
  return valid;
});

export const readPreset = (): AudioEffectPreset => toAudioEffectPreset(readText(PRESET_KEY));

export function savePreset(preset: AudioEffectPreset): void {
  writeText(PRESET_KEY, preset);
}

export const readIntensity = (preset: AudioEffectPreset): number =>
  intensities.read()?.[preset] ?? DEFAULT_INTENSITY;

export function saveIntensity(preset: AudioEffectPreset, intensity: number): void {
  // Spreading the old map keeps the other presets' intensities, and spreading null adds nothing.
  intensities.write({ ...intensities.read(), [preset]: intensity });
}
