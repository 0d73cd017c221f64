/*
 * Creates the store of the cover page and the actions its components call. The actions share one
 * context, through which the analysis and generation functions read and change the same state.
 * Form changes go through updateForm, which also saves them, while errors, open cards and job
 * slots are set directly and aren't saved. A job belongs to the page only as long as its run is in
 * its slot, so emptying a slot is enough to disown it.
 */
import type { AudioSource } from '@/components/audio/AudioSourcePicker/source';
import type { ConfirmPrice } from '@/features/generation/useSongPrice';
import { userStore } from '@/lib/state/userStore';
import type { MusicCapabilitySnapshot } from '@/services/music/model/capabilities';
import { coverText } from '../../labels';
import { withKnownLyrics, withSource } from '../form/edits';
import { COVER_ENGINES } from '../form/engines';
import { type CoverEngine, type CoverMode, emptyCoverForm, loadCoverForm } from '../form/form';
import { runAutomaticStep } from './analysis';
import { type CardName, type CoverContext, type CoverState, createCoverContext, FRESH_VIEW } from './context';
import { cancelCover, generateCover, generateCoverLyrics, resumeCoverOrder } from './generation';
import { resumeCoverJobs } from './resume';

export type CoverStore = CoverState & { actions: ReturnType<typeof createActions> };

function createActions(context: CoverContext, userId: string) {
  const { get, set, updateForm } = context;

  /** Frees the slot at once, so that a late answer of the job changes nothing. */
  function cancelRun(slot: 'preprocessing' | 'writingLyrics'): void {
    // Read before the slot is emptied, as the run couldn't be reached afterwards. The cancelling
    // itself isn't awaited.
    const run = get()[slot];
    set({ [slot]: null });
    void run?.cancel();
  }

  // Leaves the slot generating alone: an ordered cover continues when the source changes.
  function cancelSourceJobs(): void {
    cancelRun('preprocessing');
    cancelRun('writingLyrics');
  }

  return {
    updateForm,
    setSourceError: (sourceError: string) => set({ sourceError }),
    runAutomaticStep: (capabilities: MusicCapabilitySnapshot) => runAutomaticStep(context, capabilities),
    generateCoverLyrics: (capabilities: MusicCapabilitySnapshot) =>
      generateCoverLyrics(context, capabilities),
    generateCover: (capabilities: MusicCapabilitySnapshot, confirmPrice: ConfirmPrice) =>
      generateCover(context, capabilities, confirmPrice),

    /** Reads the form again, since a result may have expired. Returns a cleanup function. */
    beginVisit(): () => void {
      const { form, preprocessing } = get();
      // The flag stays set if an analysis is still running. Otherwise it is cleared, so each visit
      // gives a failed analysis another try. This reset must precede the two resume calls, since
      // it would wipe an error that resumeCoverOrder reports.
      set({ ...FRESH_VIEW, form: loadCoverForm(userId) ?? form, autoStepStarted: preprocessing !== null });
      const endResumed = resumeCoverJobs(context);
      void resumeCoverOrder(context);
      return endResumed;
    },

    chooseCoverSource(source: AudioSource | null): void {
      const cleared = { autoStepStarted: false, sourceError: '', generationError: '' };
      // The form changes before the jobs are cancelled. With the slot emptied first, the old
      // source could for a moment look like one whose analysis has failed.
      updateForm(withSource(get().form, source), cleared);
      cancelSourceJobs();
    },

    /** After a failure, the automatic step waits for this. */
    retryAnalysis: () => set({ autoStepStarted: false, sourceError: '' }),

    // One-step mode always goes with f1, so a user who had f2 is switched back, and the automatic
    // step may run again. Two-step mode keeps the engine and the flag, so a failed analysis isn't
    // repeated just by choosing it.
    chooseCoverMode(coverMode: CoverMode): void {
      if (coverMode === 'two_step') updateForm({ coverMode, stepReady: false });
      else updateForm({ coverMode, coverEngine: 'f1', stepReady: false }, { autoStepStarted: false });
    },

    // Choosing f2 forces two-step mode, while f1 keeps the current one. If the lyrics for f2 are
    // already known, they are filled in and the automatic step counts as done. In the other cases
    // it becomes due again, once no analysis is running.
    chooseCoverEngine(coverEngine: CoverEngine): void {
      const isRemix = coverEngine === 'f2';
      const known = isRemix ? withKnownLyrics(get().form) : null;
      updateForm(
        { coverEngine, ...(isRemix && { coverMode: 'two_step' }), ...known },
        { generationError: '', autoStepStarted: known !== null },
      );
    },

    // From ['description'], toggling 'mood' gives ['description', 'mood'], and toggling it again
    // gives ['description'].
    toggleCard(card: CardName): void {
      const { openCards } = get();
      const others = openCards.filter((open) => open !== card);
      set({ openCards: openCards.includes(card) ? others : [...others, card] });
    },

    // A cover has its own way of cancelling, because it may be paid for. For an analysis,
    // autoStepStarted is set before the slot is freed. Otherwise the automatic step would be due
    // again at once, and the cancelled job would be repeated. The error text lets SourceSection
    // offer a retry.
    cancelCoverJob(slot: 'preprocessing' | 'generating'): void {
      if (slot === 'generating') return void cancelCover(context);
      const { analysisError } = COVER_ENGINES[get().form.coverEngine];
      set({ autoStepStarted: true, sourceError: coverText(analysisError), generationError: '' });
      cancelRun(slot);
    },

    /** A running cover is paid for, so it continues, and its result is shown in the cleared form. */
    resetCoverForm(): void {
      // The fresh view also clears the errors and opens only the description card. The slot
      // generating isn't touched.
      updateForm(emptyCoverForm(), { ...FRESH_VIEW, autoStepStarted: false });
      cancelSourceJobs();
    },
  };
}

/**
 * The slots start empty even if jobs were running before a reload. Picking those up is left to
 * beginVisit.
 */
export const coverStore = userStore<CoverStore>((store) => ({
  ...FRESH_VIEW,
  form: loadCoverForm(store.userId) ?? emptyCoverForm(),
  autoStepStarted: false,
  isOverdue: false,
  preprocessing: null,
  writingLyrics: null,
  generating: null,
  actions: createActions(createCoverContext(store), store.userId),
}));
