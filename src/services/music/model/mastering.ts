/*
 * Keeps a selection of mastering presets valid while it is read from untyped data and toggled.
 */
import { asList } from '@/lib/values';

export const MASTERING_PRESETS = ['balanced', 'streaming', 'loud', 'warm'] as const;

export type MasteringPreset = (typeof MASTERING_PRESETS)[number];

export const isMasteringPreset = (value: unknown): value is MasteringPreset =>
  MASTERING_PRESETS.some((preset) => preset === value);

/** A selection is never empty: without a valid key, all presets are selected. */
export function normalizeMasteringPresets(value: unknown): MasteringPreset[] {
  // Drops unknown and repeated keys but keeps the given order: "warm", "x", "warm", "loud" gives
  // "warm", "loud".
  const keys = [...new Set(asList(value).filter(isMasteringPreset))];
  return keys.length > 0 ? keys : [...MASTERING_PRESETS];
}

export function togglePreset(selected: MasteringPreset[], key: MasteringPreset): MasteringPreset[] {
  // Adding rebuilds the selection in the order of `MASTERING_PRESETS`: "balanced" added to "warm"
  // comes first.
  if (!selected.includes(key))
    return MASTERING_PRESETS.filter((preset) => preset === key || selected.includes(preset));
  // The last preset can't be deselected.
  return selected.length > 1 ? selected.filter((preset) => preset !== key) : selected;
}
