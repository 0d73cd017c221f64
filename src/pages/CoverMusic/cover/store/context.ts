import { MusicJobRun } from '@/services/music/jobs/MusicJobRun';
import { type CoverFormState, type FormPatch, saveCoverForm } from '../form/form';

export type CardName = 'description' | 'mood' | 'genre';

/** The state at the start of every visit and after every reset. */
export const FRESH_VIEW = {
  sourceError: '',
  lyricsError: '',
  generationError: '',
  openCards: ['description'] as CardName[],
};

export type CoverState = typeof FRESH_VIEW & {
  form: CoverFormState;
  /** Keeps the automatic step from starting twice for one source and engine. */
  autoStepStarted: boolean;
  /** The cover takes longer than its engine usually does. */
  isOverdue: boolean;
  /** The running job of each kind. */
  preprocessing: MusicJobRun | null;
  writingLyrics: MusicJobRun | null;
  generating: MusicJobRun | null;
};

export type JobSlot = 'preprocessing' | 'writingLyrics' | 'generating';

interface StoreAccess {
  userId: string;
  signal: AbortSignal;
  get(): CoverState;
  set(patch: Partial<CoverState>): void;
}

export type CoverContext = ReturnType<typeof createCoverContext>;

/** What the store's actions share. */
export function createCoverContext({ userId, signal, get, set }: StoreAccess) {
  const newRun = () => new MusicJobRun(signal);
  return {
    get,
    set,
    newRun,

    updateForm(patch: FormPatch, state: Partial<CoverState> = {}): void {
      if (signal.aborted) return;
      const form = { ...get().form, ...patch };
      saveCoverForm(userId, form);
      set({ ...state, form });
    },

    beginRun(slot: JobSlot): MusicJobRun {
      const run = newRun();
      set({ [slot]: run });
      return run;
    },

    /** Does nothing if another run has taken the slot. */
    endRun(slot: JobSlot, run: MusicJobRun): void {
      if (get()[slot] === run) set({ [slot]: null });
    },
  };
}
