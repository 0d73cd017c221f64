import type { AudioSource } from '@/components/audio/AudioSourcePicker/source';
import {
  addToSelection,
  MAX_GENRES,
  MAX_MOODS,
  removeFromSelection,
} from '@/features/generation/stylePicker/selection';
import { ANY_STYLE_VALUE } from '@/services/music/musicStyles/vocabulary';
import type { CoverFormState, FormPatch } from './form';
import { plainLyrics, preferPlainLyrics } from './plainLyrics';

const NO_RESULT: FormPatch = { resultAudioUrl: '', resultCreatedAt: 0 };

/** Sets the source and drops everything that came from the old one; mode, engine and style are kept. */
export function withSource({ coverEngine }: CoverFormState, source: AudioSource | null): FormPatch {
  const ownLyrics = source?.vaultItemId ? plainLyrics(source.existingLyrics || source.lyrics) : '';
  return {
    audioUrl: source?.url ?? '',
    audioTitle: source?.title ?? '',
    audioVaultItemId: source?.vaultItemId ?? '',
    sourceVaultLyrics: ownLyrics,
    stepReady: false,
    coverFeatureId: '',
    coverFeatureCreatedAt: 0,
    formattedLyrics: '',
    originalLyrics: '',
    structureResult: '',
    audioDuration: 0,
    lyrics: coverEngine === 'f2' ? ownLyrics : '',
    lyricsGeneratedByAi: false,
    offeredLyrics: '',
    ...NO_RESULT,
  };
}

/** Fills in lyrics that are known without a job, but keeps typed ones. Null if none are known. */
export function withKnownLyrics(form: CoverFormState): FormPatch | null {
  const known = preferPlainLyrics(form.sourceVaultLyrics, form.formattedLyrics);
  return known ? { originalLyrics: known, lyrics: form.lyrics.trim() ? form.lyrics : known } : null;
}

const STYLE_KINDS = {
  genre: { selected: 'selectedGenres', custom: 'customGenres', cap: MAX_GENRES },
  mood: { selected: 'selectedMoods', custom: 'customMoods', cap: MAX_MOODS },
} as const;

export type StyleKind = keyof typeof STYLE_KINDS;

/** If the selection is full, the new chip stays unselected. Returns null if the text is refused. */
export function addCustomStyle(form: CoverFormState, input: string, kind: StyleKind): FormPatch | null {
  const { selected, custom, cap } = STYLE_KINDS[kind];
  const text = input.trim();
  if (!text || text === ANY_STYLE_VALUE || form[custom].includes(text)) return null;
  return { [custom]: [...form[custom], text], [selected]: addToSelection(form[selected], text, cap) };
}

export function removeCustomStyle(form: CoverFormState, text: string, kind: StyleKind): FormPatch {
  const { selected, custom } = STYLE_KINDS[kind];
  return {
    [custom]: form[custom].filter((chip) => chip !== text),
    [selected]: removeFromSelection(form[selected], text),
  };
}
