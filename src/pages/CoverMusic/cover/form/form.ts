/*
 * Defines the cover form, restores it from stored data and saves it for each user. The restoring
 * function is the one source of its shape: the state type is its return type, and an empty form is
 * what it makes of null. A new field is therefore added there, with a default that also serves
 * older records lacking it.
 */
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText, finiteNumber } from '@/lib/values';
import { ANY_STYLE_VALUE } from '@/services/music/musicStyles/vocabulary';

export type CoverMode = 'one_step' | 'two_step';
export type CoverEngine = 'f1' | 'f2';
export type CoverFormState = ReturnType<typeof restoreCoverFormState>;
export type FormPatch = Partial<CoverFormState>;

/**
 * Saved with the form, but restoring doesn't look at it and judges each field by itself.
 */
const STORED_VERSION = 3;
/** The provider keeps features and results for a day; an hour is left as a margin. */
const VALIDITY_MS = 1380 * 60_000;

/**
 * An empty stored list stays empty; the fallback replaces only a value that is no array.
 */
const textList = (value: unknown, fallback: string[]): string[] =>
  Array.isArray(value) ? value.filter((entry) => typeof entry === 'string') : fallback;

/** Reads any value as a form. Fields that are missing, mistyped or expired get their defaults. */
export function restoreCoverFormState(json: unknown, now = Date.now()) {
  const stored = asRecord(json);
  // A value and its stamp expire together. The limit is 23 hours: a value 22 hours old is kept,
  // one exactly 23 hours old is dropped. A missing stamp counts as 0, the year 1970, so its value
  // is dropped too.
  function unexpired(value: unknown, stamp: unknown) {
    const createdAt = finiteNumber(stamp) ?? 0;
    return now - createdAt < VALIDITY_MS ? { value: asText(value), createdAt } : { value: '', createdAt: 0 };
  }
  const feature = unexpired(stored.coverFeatureId, stored.coverFeatureCreatedAt);
  const result = unexpired(stored.resultAudioUrl, stored.resultCreatedAt);
  // F2 needs two-step mode, so a stored one-step form with F2 comes back with F1.
  const isTwoStep = stored.coverMode === 'two_step';

  return {
    audioUrl: asText(stored.audioUrl),
    audioTitle: asText(stored.audioTitle),
    audioVaultItemId: asText(stored.audioVaultItemId),
    sourceVaultLyrics: asText(stored.sourceVaultLyrics),
    coverMode: (isTwoStep ? 'two_step' : 'one_step') as CoverMode,
    coverEngine: (isTwoStep && stored.coverEngine === 'f2' ? 'f2' : 'f1') as CoverEngine,
    stepReady: Boolean(stored.stepReady),
    coverFeatureId: feature.value,
    coverFeatureCreatedAt: feature.createdAt,
    formattedLyrics: asText(stored.formattedLyrics),
    originalLyrics: asText(stored.originalLyrics),
    structureResult: asText(stored.structureResult),
    audioDuration: finiteNumber(stored.audioDuration) ?? 0,
    lyrics: asText(stored.lyrics),
    /** The lyrics are the AI's, unchanged. */
    lyricsGeneratedByAi: Boolean(stored.lyricsGeneratedByAi),
    /** AI lyrics that are only offered, because the user has written others. */
    offeredLyrics: asText(stored.offeredLyrics),
    songTitle: asText(stored.songTitle),
    selectedGenres: textList(stored.selectedGenres, [ANY_STYLE_VALUE]),
    selectedMoods: textList(stored.selectedMoods, [ANY_STYLE_VALUE]),
    inspiration: asText(stored.inspiration),
    customGenres: textList(stored.customGenres, []),
    customMoods: textList(stored.customMoods, []),
    resultAudioUrl: result.value,
    resultCreatedAt: result.createdAt,
  };
}

/**
 * A function, so that each caller gets its own arrays.
 */
export const emptyCoverForm = (): CoverFormState => restoreCoverFormState(null);

const storedForm = userRecord<CoverFormState>({
  key: (userId) => `vesaro_cover_music_state_${userId}`,
  parse: (json) => (json === null ? null : restoreCoverFormState(json)),
  // A form in which only the style, the mode or the song title was changed still counts as empty.
  isEmpty: (form) =>
    !(form.audioUrl || form.inspiration || form.lyrics || form.resultAudioUrl || form.stepReady),
  removeInvalid: true,
});

export const loadCoverForm = storedForm.read;

export function saveCoverForm(userId: string, form: CoverFormState): void {
  // The two extra fields don't come back into the form, because restoring picks out only the
  // fields it knows.
  const record = { version: STORED_VERSION, savedAt: Date.now(), ...form };
  storedForm.write(userId, record);
}
