/*
 * Holds the models and limits of the two cover engines, derives from the form what the user may do
 * next, and builds the request fields. The conditions build on each other, from the mode up to
 * completeness, and store nothing. The request builder checks nothing itself, so completeness has
 * to be tested before.
 */
import { styleKeysToApiValues, withoutAnySelection } from '@/services/music/musicStyles/vocabulary';
import type { CoverFormState } from './form';

export const DESCRIPTION_LENGTH = { min: 8, max: 300 };

export const COVER_ENGINES = {
  f1: {
    model: 'music-cover',
    lyricsLength: { min: 10, max: 1000 },
    lyricsError: 'error_cover_lyrics_length',
    analysisError: 'error_preprocess',
    budgetSeconds: 900,
  },
  f2: {
    model: 'mureka-remix',
    lyricsLength: { min: 1, max: 5000 },
    lyricsError: 'error_mureka_lyrics_length',
    analysisError: 'error_recognize_lyrics',
    budgetSeconds: 240,
  },
} as const;

/** F2 is always in two-step mode. */
const sendsLyrics = (form: CoverFormState): boolean => form.coverMode === 'two_step';

/**
 * Only F1 in two-step mode works from a feature; otherwise the request carries the audio URL.
 */
export const usesFeature = (form: CoverFormState): boolean => sendsLyrics(form) && form.coverEngine === 'f1';

/**
 * One-step lyrics aren't sent, so they pass whatever their length. Otherwise nine characters are
 * too few for F1 but enough for F2.
 */
export function hasValidLyrics(form: CoverFormState): boolean {
  const { min, max } = COVER_ENGINES[form.coverEngine].lyricsLength;
  const { length } = form.lyrics.trim();
  return !sendsLyrics(form) || (length >= min && length <= max);
}

export const isConfiguring = (form: CoverFormState): boolean => form.stepReady && form.audioUrl !== '';

const lacksFeature = (form: CoverFormState): boolean => usesFeature(form) && !form.coverFeatureId;

/**
 * In F1 the lyrics stay locked until the feature has arrived; F2 has none to wait for.
 */
export const canEditLyrics = (form: CoverFormState): boolean => sendsLyrics(form) && !lacksFeature(form);

/** The description isn't checked here but when the button is pressed, which then shows what is wrong. */
export const isComplete = (form: CoverFormState): boolean =>
  isConfiguring(form) && !lacksFeature(form) && hasValidLyrics(form);

/**
 * F2 goes by the song's original lyrics, so lyrics typed by the user don't replace the analysis.
 */
export const needsAnalysis = (form: CoverFormState): boolean =>
  isConfiguring(form) && (form.coverEngine === 'f2' ? !form.originalLyrics : lacksFeature(form));

export function coverMusicParams(form: CoverFormState) {
  const apiValues = (selection: string[]) => styleKeysToApiValues(withoutAnySelection(selection));
  // The first two values become genre and sub-genre; a missing one is sent as an empty text.
  const [genre = '', subGenre = ''] = apiValues(form.selectedGenres);
  return {
    music_model: COVER_ENGINES[form.coverEngine].model,
    music_genre: genre,
    music_sub_genre: subGenre,
    music_moods: apiValues(form.selectedMoods),
    music_inspiration: form.inspiration.trim(),
    ...(usesFeature(form) ? { cover_feature_id: form.coverFeatureId } : { refer_voice_url: form.audioUrl }),
    ...(sendsLyrics(form) && { music_lyrics: form.lyrics.trim() }),
  };
}
