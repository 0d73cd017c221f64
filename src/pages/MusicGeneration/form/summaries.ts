/*
 * Turns the form's choices into short lines of text for display. Selections lose their "no
 * preference" marker and become labels in the requested language, and the pieces are then joined
 * with dots. Summaries mostly name an open choice with the label for "no preference", whereas tags
 * leave it out. The tags of a form and those of stored parameters share musicParamsTags, so both
 * keep the same order and limits.
 */
import { optionLabel, vocabularyText } from '@/features/generation/stylePicker/labels';
import { knownMoods } from '@/features/generation/stylePicker/selection';
import {
  ANY_STYLE_VALUE,
  VOICE_TYPE_KEYS,
  withoutAnySelection,
} from '@/services/music/musicStyles/vocabulary';
import { isCustomLanguage } from '@/services/music/musicStyles/vocalLanguages';
import { isEnglish } from '@/texts/languages';
import type { MusicForm } from './form';
import { lengthText, type MusicParams } from './params';

const LISTED_IN_SUMMARY = 3;
const LISTED_IN_TAGS = 2;

/**
 * Skips empty pieces, so callers can pass an empty text for a missing value without getting a
 * doubled dot.
 */
const dotted = (pieces: readonly string[]): string => pieces.filter(Boolean).join(' · ');
const anyLabel = (language: string): string => optionLabel(ANY_STYLE_VALUE, language);

const labelsOf = (selection: readonly string[], language: string): string[] =>
  withoutAnySelection(selection).map((value) => optionLabel(value, language));

/**
 * Built-in voices have texts under a "vocal_" key; other values, custom ones among them, go
 * through optionLabel.
 */
export const voiceLabel = (voiceType: string, language: string): string =>
  VOICE_TYPE_KEYS.some((key) => key === voiceType)
    ? vocabularyText(`vocal_${voiceType}`, language)
    : optionLabel(voiceType, language);

export function vocalLanguageLabel(vocalLang: string, language: string): string {
  if (!vocalLang) return anyLabel(language);
  // A custom language is the user's own text and has no entry in the vocabulary.
  return isCustomLanguage(vocalLang) ? vocalLang : vocabularyText(`lang_${vocalLang}`, language);
}

export function genreSummary(
  selection: readonly string[],
  ranks: readonly string[],
  language: string,
): string {
  // The ranks also set the limit: with two of them, a third genre isn't shown.
  const genres = labelsOf(selection, language).slice(0, ranks.length);
  return genres.map((genre, index) => `${ranks[index]} ${genre}`).join('  /  ') || anyLabel(language);
}

export function listSummary(selection: readonly string[], language: string): string {
  const labels = labelsOf(selection, language);
  // Five labels show three and "+2"; with three or fewer the number isn't positive and the suffix
  // is left out.
  const more = labels.length - LISTED_IN_SUMMARY;
  return dotted([...labels.slice(0, LISTED_IN_SUMMARY), more > 0 ? `+${more}` : '']) || anyLabel(language);
}

/**
 * Length, tempo, scale and time signature keep their place even when open, but open grooves add
 * nothing.
 */
export const rhythmSummary = (form: MusicForm, language: string): string =>
  dotted([
    lengthText(form) || anyLabel(language),
    form.bpmMode === 'any' ? anyLabel(language) : `${form.bpm} BPM`,
    optionLabel(form.scale, language),
    optionLabel(form.timeSig, language),
    ...labelsOf(form.selectedGrooves, language).slice(0, LISTED_IN_TAGS),
  ]);

export const vocalSummary = ({ voiceType, tone }: MusicForm, language: string): string =>
  dotted([voiceLabel(voiceType, language), optionLabel(tone, language)]);

/**
 * Moods and grooves are cut to two each, while all given genres appear. An empty bpm stays empty
 * here and is skipped.
 */
export const musicParamsTags = (
  params: Pick<MusicParams, 'genre' | 'moods' | 'grooves' | 'bpm' | 'scale'>,
): string =>
  dotted([
    params.genre.join(' / '),
    ...params.moods.slice(0, LISTED_IN_TAGS),
    ...params.grooves.slice(0, LISTED_IN_TAGS),
    params.bpm && `${params.bpm}BPM`,
    params.scale,
  ]);

/** The tags of a new result. */
export function formStyleTags(form: MusicForm, language: string): string {
  // Capitals apply to the lists only; the scale below bypasses this helper and keeps its case.
  const tagsOf = (selection: string[]) =>
    labelsOf(selection, language).map((label) => (isEnglish(language) ? label.toUpperCase() : label));
  // An open scale leaves labelsOf with an empty list, which joins to an empty text and drops out.
  const style = musicParamsTags({
    genre: tagsOf(form.selectedGenres),
    moods: tagsOf(form.selectedMoods),
    grooves: tagsOf(form.selectedGrooves),
    bpm: form.bpmMode === 'any' ? '' : String(form.bpm),
    scale: labelsOf([form.scale], language).join(),
  });
  // The length isn't part of the shared tags, so it is added last. fallbackTags sets the mode to
  // "any" to leave it out.
  return dotted([style, lengthText(form)]);
}

/** For a stored result that has no tags of its own. */
export const fallbackTags = (form: MusicForm, language: string): string =>
  formStyleTags(
    { ...form, selectedMoods: knownMoods(form.selectedMoods, form.customMoods), durationMode: 'any' },
    language,
  );
