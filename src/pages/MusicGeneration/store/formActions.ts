import { isRecord } from '@/lib/values';
import type { MusicFormState } from '@/services/music/musicStyles/formState';
import { i18next } from '@/texts/setup';
import type { FormPatch } from '../form/edits';
import {
  type CreationMode,
  DEFAULT_FORM,
  type MusicForm,
  reconcileForm,
  SONG_COUNT,
  songCountOf,
} from '../form/form';
import { BLANK_CREATION, type PageContext } from './state';

export type FormActions = ReturnType<typeof createFormActions>;

export function createFormActions({ get, set, storage }: PageContext) {
  function updateForm(patch: FormPatch): void {
    const form = reconcileForm({ ...get().form, ...patch }, i18next.language);
    set({ form });
    storage.write({ vm_params: form });
  }

  /** Applies one of the form's edits. Returns false if the edit refused the input. */
  function edit<Input extends unknown[]>(
    rule: (form: MusicForm, ...input: Input) => FormPatch | null,
    ...input: Input
  ): boolean {
    const patch = rule(get().form, ...input);
    if (patch) updateForm(patch);
    return patch !== null;
  }

  function setGenerationCount(count: number): void {
    const generationCount = songCountOf(count);
    set({ generationCount });
    storage.write({ vm_gen_count: generationCount });
  }

  return {
    updateForm,
    edit,
    setGenerationCount,
    /** Mode, model, direction and lyrics stay as they are. */
    applyStyleFromSong: (style: MusicFormState) => updateForm(style),

    setSongTitle(songTitle: string, titleGeneratedByAi = false): void {
      updateForm({ titleGeneratedByAi });
      set({ songTitle });
      storage.write({ vm_ai_song_title: songTitle });
    },

    switchCreationMode(creationMode: CreationMode): void {
      if (creationMode === 'simple' && get().lyricsVersion === 'v2') set({ lyricsVersion: 'v1' });
      // Without lyrics, each mode starts from the AI's.
      updateForm({ creationMode, lyricsMode: 'ai' });
    },

    toggleFormSection(section: number): void {
      const open = get().openSections;
      set({
        openSections: open.includes(section) ? open.filter((other) => other !== section) : [...open, section],
      });
    },

    startNewCreation(): void {
      const { form, creationCount, recoveryTrigger } = get();
      const pendingLyrics = storage.json('vm_pending_lyrics');
      storage.clear();
      // Lyrics that are still being generated are paid for, so they will be offered to the new creation, also
      // after a reload.
      if (isRecord(pendingLyrics)) storage.write({ vm_pending_lyrics: { ...pendingLyrics, isFormer: true } });
      set({ ...BLANK_CREATION, creationCount: creationCount + 1, recoveryTrigger: recoveryTrigger + 1 });
      updateForm({ ...DEFAULT_FORM, creationMode: form.creationMode });
      setGenerationCount(SONG_COUNT.initial);
    },
  };
}
