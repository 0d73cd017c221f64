/*
 * Turns one user action on the form into a patch of the fields to change, leaving the form itself
 * untouched. The four kinds of chips share one table of field names and caps, so adding and
 * removing need no branch per field. A custom entry sits both in its own list and in the choice
 * that uses it, so a removal also releases that choice. Some follow-up is left to reconcileForm,
 * which must run on the patched form.
 */
import {
  addToSelection,
  knownMoods,
  MAX_GENRES,
  MAX_MOODS,
  removeFromSelection,
} from '@/features/generation/stylePicker/selection';
import { clamp } from '@/lib/numbers';
import { ANY_STYLE_VALUE, withoutAnySelection } from '@/services/music/musicStyles/vocabulary';
import { isInstrumental, type MusicForm } from './form';

/** Each edit returns the fields that it changes, or null if it refuses the input. */
export type FormPatch = Partial<MusicForm>;

export const MAX_SIMPLE_MOODS = 2;
export const MAX_GROOVES = 3;
export const MAX_INSTRUMENTS = 8;

/**
 * The literal types let form[selected] and form[custom] resolve to string lists instead of any
 * field.
 */
const CHIP_KINDS = {
  genre: { selected: 'selectedGenres', custom: 'customGenres', cap: MAX_GENRES },
  mood: { selected: 'selectedMoods', custom: 'customMoods', cap: MAX_MOODS },
  groove: { selected: 'selectedGrooves', custom: 'customGrooves', cap: MAX_GROOVES },
  inst: { selected: 'selectedInsts', custom: 'customInsts', cap: MAX_INSTRUMENTS },
} as const;

export type ChipKind = keyof typeof CHIP_KINDS;

/**
 * Keeps a repeated text from being listed twice; the first position stays.
 */
const withEntry = (list: string[], entry: string): string[] =>
  list.includes(entry) ? list : [...list, entry];
const withoutEntry = (list: string[], entry: string): string[] => list.filter((other) => other !== entry);

/** Once the selection is full, only a genre can still be added, as an unselected chip. */
export function addCustomChip(form: MusicForm, input: string, kind: ChipKind): FormPatch | null {
  const { selected, custom, cap } = CHIP_KINDS[kind];
  const text = input.trim();
  // A selected mood that knownMoods doesn't recognise must not use up a place under the cap.
  const chosen =
    kind === 'mood' ? knownMoods(form[selected], form[custom]) : withoutAnySelection(form[selected]);
  // The value for "no preference" can't be a chip of its own, because it stands for an empty
  // selection.
  if (!text || text === ANY_STYLE_VALUE || (kind !== 'genre' && chosen.length >= cap)) return null;
  return { [custom]: withEntry(form[custom], text), [selected]: addToSelection(chosen, text, cap) };
}

export function removeCustomChip(form: MusicForm, text: string, kind: ChipKind): FormPatch {
  const { selected, custom } = CHIP_KINDS[kind];
  return {
    [custom]: withoutEntry(form[custom], text),
    [selected]: removeFromSelection(form[selected], text),
  };
}

/** Custom voice types that would turn the song into an instrumental, although the form shows a vocal one. */
const RESERVED_VOICE_TYPES = [
  ANY_STYLE_VALUE,
  'instrumental',
  'pure_instrumental',
  'no_vocal',
  'no_vocals',
  'no vocal',
  'no vocals',
  '纯音乐',
  '器乐',
  '无人声',
];

export function addCustomVoiceType(form: MusicForm, input: string): FormPatch | null {
  const voiceType = input.trim();
  // Only the comparison ignores case: " No Vocal" is refused as "no vocal", while an accepted name
  // is stored as typed.
  if (!voiceType || RESERVED_VOICE_TYPES.includes(voiceType.toLowerCase())) return null;
  return { voiceType, customVoiceTypes: withEntry(form.customVoiceTypes, voiceType) };
}

export const removeCustomVoiceType = (form: MusicForm, text: string): FormPatch => ({
  customVoiceTypes: withoutEntry(form.customVoiceTypes, text),
  ...(form.voiceType === text && { voiceType: ANY_STYLE_VALUE }),
});

export function setVocalChoice(form: MusicForm, choice: 'vocal' | 'instrumental'): FormPatch {
  if (choice === 'instrumental') return { voiceType: 'instrumental' };
  // A voice that is already vocal stays as it is; only "instrumental" has to be replaced.
  return isInstrumental(form) ? { voiceType: ANY_STYLE_VALUE } : {};
}

/**
 * Without the manual flag, reconcileForm would replace the language with the default of the
 * interface.
 */
export const pickLanguage = (vocalLang: string): FormPatch => ({ vocalLang, vocalLangManual: true });

export function addCustomLanguage(form: MusicForm, input: string): FormPatch {
  const text = input.trim();
  // A repeated language gives an empty patch, not null, and isn't selected either.
  if (!text || form.customLangs.includes(text)) return {};
  return { ...pickLanguage(text), customLangs: [...form.customLangs, text] };
}

/**
 * The language itself stays in vocalLang until reconcileForm sees the cleared flag and puts the
 * default in its place.
 */
export const removeCustomLanguage = (form: MusicForm, text: string): FormPatch => ({
  customLangs: withoutEntry(form.customLangs, text),
  ...(form.vocalLang === text && { vocalLangManual: false }),
});

const MAX_MINUTES = 6;
const MIN_SECONDS = 10;

/** Keeps a length between 0:10 and 6:00. */
export function setLength(minutes: number, seconds: number): FormPatch {
  const durationMin = clamp(minutes, 0, MAX_MINUTES);
  const leastSeconds = durationMin === 0 ? MIN_SECONDS : 0;
  // Extra seconds are cut, not carried into the minutes: 2:75 becomes 2:59. At the maximum of 6
  // minutes the seconds have to be 0.
  return { durationMin, durationSec: durationMin === MAX_MINUTES ? 0 : clamp(seconds, leastSeconds, 59) };
}
