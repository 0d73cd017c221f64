import { type UserStoreContext, userStore } from '@/lib/state/userStore';
import { asText, isRecord } from '@/lib/values';
import type { MusicJob } from '@/services/music/model/musicJob';
import { clearLegacyMusicPageKeys } from '@/services/music/musicPageKeys';
import { onSongChange } from '@/services/music/songChanges';
import { i18next } from '@/texts/setup';
import { restoreForm, songCountOf } from '../form/form';
import { createFormActions } from './formActions';
import { createGeneration } from './generation';
import { createJobTracker } from './jobTracker';
import { createLyrics } from './lyrics';
import { createRecovery } from './recovery';
import { createResults } from './results';
import { BLANK_CREATION, type MusicPageState, type PageContext } from './state';
import { type PageStorage, pageStorage } from './storage';
import { restoreResults } from './storedResults';

const parseOffer = (json: unknown): MusicJob | null =>
  isRecord(json) && asText(json.lyrics) ? (json as unknown as MusicJob) : null;

/**
 * The state at the start of each visit. The form is read again, because a song's sheet may have stored
 * a style in it.
 */
const visitState = (storage: PageStorage) => ({
  form: restoreForm(storage.json('vm_params'), i18next.language),
  songTitle: storage.text('vm_ai_song_title'),
  generationCount: songCountOf(storage.text('vm_gen_count')),
  openSections: [],
  lyricsVersion: 'v0' as const,
  lyricsOffer: parseOffer(storage.json('vm_lyrics_offer')),
});

function createActions(context: PageContext, { current, previous }: MusicPageState) {
  const form = createFormActions(context);
  const jobs = createJobTracker(context);
  const lyrics = createLyrics(context, form, jobs);
  const results = createResults(context, current ? [...previous, current] : previous);
  context.signal.addEventListener('abort', onSongChange(results.applyChange));
  const recovery = createRecovery(context, results);
  const { resumeJobs, forgetUnsent, ...generation } = createGeneration(context, {
    jobs,
    lyrics,
    results,
    recovery,
  });

  return {
    ...form,
    ...lyrics.actions,
    ...results.actions,
    ...generation,
    startRecoveryLoop: recovery.startRecoveryLoop,
    /**
     * Clears the messages that the user has seen, except an offer of lyrics. Those that arrive later show at
     * the next visit.
     */
    endVisit(): void {
      context.set({ error: '', notice: '', lyricsError: '', lyricsHint: '' });
      if (!context.get().generating) forgetUnsent();
    },
    /** Called at every navigation to the page. Settles when the jobs that it resumed have ended. */
    async beginVisit(): Promise<void> {
      clearLegacyMusicPageKeys();
      context.set(visitState(context.storage));
      void results.refresh();
      if (!context.get().generating) {
        context.set({ unsentSongs: Number(context.storage.text('vm_unsent_songs')) });
      }
      await Promise.all([resumeJobs(), lyrics.resume()]);
    },
  };
}

export interface MusicPageStore extends MusicPageState {
  actions: ReturnType<typeof createActions>;
}

/**
 * The state and logic of the AI music page. Each user has one store, which stays alive while other
 * pages are shown.
 */
export const musicPageStore = userStore<MusicPageStore>((userContext: UserStoreContext<MusicPageState>) => {
  const storage = pageStorage(userContext.userId, userContext.signal);
  const visit = visitState(storage);
  const state: MusicPageState = {
    ...BLANK_CREATION,
    ...visit,
    ...restoreResults(storage, visit.form),
    creationCount: 0,
    lyricsBusy: false,
    generating: false,
    overlayStatus: 'generating',
    recoveryTrigger: 0,
    revealTrigger: 0,
    savingIds: [],
    publishing: false,
  };
  return { ...state, actions: createActions({ ...userContext, storage }, state) };
});
