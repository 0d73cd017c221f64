/*
 * Brings a song's parameters into one shape from two sources: the form, and the metadata stored
 * with a finished song. The form's style keys are translated into the server's values, while
 * metadata is read as text and lists of unknown type. Unset choices end up as empty strings or
 * lists on the form's side, which lets hasStyleParams judge them by length alone.
 */
import { clockTime } from '@/lib/media/clockTime';
import { asList, asText, type JsonRecord } from '@/lib/values';
import { styleText } from '@/services/music/musicStyles/styleTexts';
import {
  ANY_STYLE_VALUE,
  styleKeysToApiValues,
  styleKeyToApiValue,
} from '@/services/music/musicStyles/vocabulary';
import { isInstrumental, type MusicForm } from './form';

/** The parameters of one song in the server's format. An empty value leaves the choice to the model. */
export interface MusicParams {
  /**
   * The order matters: a request sends the first entry as the genre and the second as the
   * sub-genre.
   */
  genre: string[];
  moods: string[];
  grooves: string[];
  scale: string;
  timeSig: string;
  bpm: string;
  /** "m:ss" */
  duration: string;
  instruments: string[];
  instDesc: string;
  vocalType: string;
  vocalTone: string;
  vocalLang: string;
  /**
   * Needed as a field of its own, because an empty vocalType can also mean that no voice was
   * chosen.
   */
  isInstrumental: boolean;
  lyrics: string | null;
}

const unlessAny = (value: string): string => (value === ANY_STYLE_VALUE ? '' : value);

/**
 * For example, 3 minutes and 5 seconds are 185 seconds and give "3:05". Without a specified length
 * the text is empty.
 */
export const lengthText = ({ durationMode, durationMin, durationSec }: MusicForm): string =>
  durationMode === 'specify' ? clockTime(durationMin * 60 + durationSec) : '';

/**
 * Only the voice type is blanked for an instrumental. Tone, language and lyrics still hold the
 * form's values, so whoever sends them must check isInstrumental, as styleFields does for tone and
 * language.
 */
export const buildMusicParams = (form: MusicForm): MusicParams => ({
  genre: styleKeysToApiValues(form.selectedGenres),
  moods: styleKeysToApiValues(form.selectedMoods),
  grooves: styleKeysToApiValues(form.selectedGrooves),
  scale: styleKeyToApiValue(unlessAny(form.scale)),
  timeSig: unlessAny(form.timeSig),
  bpm: form.bpmMode === 'any' ? '' : String(form.bpm),
  duration: lengthText(form),
  instruments: styleKeysToApiValues(form.selectedInsts),
  instDesc: form.instDesc,
  vocalType: isInstrumental(form) ? '' : unlessAny(form.voiceType),
  vocalTone: styleKeyToApiValue(unlessAny(form.tone)),
  vocalLang: form.vocalLang,
  isInstrumental: isInstrumental(form),
  lyrics: form.lyrics.trim() || null,
});

/**
 * Drops blank entries, including the single one that splitting an empty genre produces.
 */
const entries = (value: unknown): string[] => asList(value).map(styleText).filter(Boolean);

/**
 * The genres are stored as one text such as "Pop / Rock", so they are split before the common
 * clean-up. Only a literal true marks an instrumental.
 */
export const musicParamsFromMetadata = (metadata: JsonRecord): MusicParams => ({
  genre: entries(asText(metadata.genre).split(' / ')),
  moods: entries(metadata.moods),
  grooves: entries(metadata.grooves),
  scale: styleText(metadata.scale),
  timeSig: styleText(metadata.time_sig),
  bpm: styleText(metadata.bpm),
  duration: styleText(metadata.duration),
  instruments: entries(metadata.instruments),
  instDesc: styleText(metadata.inst_desc),
  vocalType: styleText(metadata.vocal_type),
  vocalTone: styleText(metadata.vocal_tone),
  vocalLang: styleText(metadata.vocal_lang),
  isInstrumental: metadata.is_instrumental === true,
  lyrics: asText(metadata.lyrics) || null,
});

export const hasStyleParams = ({ genre, moods, grooves, scale, timeSig, bpm }: MusicParams): boolean =>
  [genre, moods, grooves, scale, timeSig, bpm].some(({ length }) => length > 0);
