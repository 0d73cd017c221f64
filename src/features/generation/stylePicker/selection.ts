import { ANY_STYLE_VALUE, MOOD_OPTIONS, withoutAnySelection } from '@/services/music/musicStyles/vocabulary';

/** A selection contains the values in the order in which they were chosen, or only "__any__". */

export const MAX_GENRES = 2;
export const MAX_MOODS = 3;
export const MAX_CUSTOM_CHIP_LENGTH = 14;

export function removeFromSelection(selection: readonly string[], value: string): string[] {
  const rest = withoutAnySelection(selection).filter((chosen) => chosen !== value);
  return rest.length > 0 ? rest : [ANY_STYLE_VALUE];
}

/** A selection that is already full doesn't change. */
export function addToSelection(selection: readonly string[], value: string, cap: number): string[] {
  const chosen = withoutAnySelection(selection);
  return chosen.length >= cap || chosen.includes(value) ? [...selection] : [...chosen, value];
}

/** The selection after a tap on a chip. */
export function toggleSelection(selection: readonly string[], value: string, cap: number): string[] {
  if (value === ANY_STYLE_VALUE) return [ANY_STYLE_VALUE];
  if (selection.includes(value)) return removeFromSelection(selection, value);
  return addToSelection(selection, value, cap);
}

/** A stored selection may contain moods that no longer have a chip. They must not count towards the limit. */
export const knownMoods = (selection: readonly string[], customMoods: readonly string[]): string[] =>
  selection.filter((mood) => customMoods.includes(mood) || MOOD_OPTIONS.some(({ key }) => key === mood));
