/*
 * Orders lyrics and decides whether they go into the form or are only offered beside it. The
 * request is kept in storage while it is open, so `resume` can continue it after a reload, and the
 * same record tells whether a new creation has begun since. `receive` handles lyrics that the user
 * asked for and sets messages, while a song order calls `runJob` and `take` directly and so shows
 * none. `writing` holds the latest request, which lets a song order wait for lyrics already in
 * progress.
 */
import { asRecord } from '@/lib/values';
import { friendlyErrorMessage, withReturnedPrice } from '@/services/membership/errors';
import { isLyricsJobOpen, submitLyricsJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { i18next } from '@/texts/setup';
import { isInstrumental, type LyricsVersion } from '../form/form';
import { lyricsRequest } from '../form/requests';
import { isCancel } from '../run/outcome';
import type { FormActions } from './formActions';
import type { JobTracker } from './jobTracker';
import type { PageContext } from './state';

const NO_MESSAGES = { lyricsError: '', lyricsHint: '' };

export type Lyrics = ReturnType<typeof createLyrics>;

export function createLyrics(
  { get, set, storage }: PageContext,
  { updateForm, setSongTitle }: FormActions,
  jobs: JobTracker,
) {
  const t = i18next.getFixedT(null, 'music');
  // Resolved from the start, so that `written()` doesn't hold up a song when no lyrics were
  // requested.
  let writing: Promise<void> = Promise.resolve();

  // No time limit is passed, unlike for songs.
  const runJob = (request: object): Promise<MusicJob> =>
    jobs.follow((withdrawal) => submitLyricsJob(request, { withdrawal }));

  /** An offer is kept until it is taken or newer lyrics arrive, since it may have cost points. */
  function setOffer(lyricsOffer: MusicJob | null): void {
    set({ lyricsOffer });
    storage.write({ vm_lyrics_offer: lyricsOffer });
  }

  /**
   * Puts a job's lyrics into the form, and its title unless the user has typed one. Returns whether the job brought
   * lyrics.
   */
  function take(job: MusicJob): boolean {
    const lyrics = (job.status === 'succeeded' && job.lyrics?.trim()) || '';
    if (!lyrics) return false;
    updateForm({ lyrics, lyricsGeneratedByAi: true });
    setOffer(null);
    const { songTitle, form } = get();
    // A title counts as typed if it isn't blank and didn't come from the AI. An AI title may be
    // replaced by the next one.
    const isTyped = songTitle.trim() !== '' && !form.titleGeneratedByAi;
    if (job.song_title && !isTyped) setSongTitle(job.song_title, true);
    return true;
  }

  /** Whether a new creation has begun since the lyrics were requested. */
  const isForFormerCreation = () => asRecord(storage.json('vm_pending_lyrics')).isFormer === true;

  /** Takes a finished job's lyrics, or only offers them if the user has written others or begun a new creation. */
  function receive(job: MusicJob, isPaid = false): void {
    const { lyrics, lyricsGeneratedByAi } = get().form;
    const isTyped = lyrics.trim() !== '' && !lyricsGeneratedByAi;
    // The offer is tested first, because `take` would overwrite the form. A job without lyrics
    // falls through both cases to the error.
    if (job.lyrics?.trim() && (isTyped || isForFormerCreation())) setOffer(job);
    else if (take(job)) set({ lyricsHint: t('lyrics_ai_filled') });
    else {
      const failure = friendlyErrorMessage(job.error_message, t('lyrics_ai_error'));
      const isReturned = isPaid && job.status === 'failed';
      set({ lyricsError: isReturned ? withReturnedPrice(failure, 'points') : failure });
    }
  }

  function generateLyrics(capabilities: MusicCapabilitySnapshot): Promise<void> {
    // While a request is busy, a second call gets the promise of the first and orders nothing.
    if (!get().lyricsBusy) writing = writeLyrics(capabilities);
    return writing;
  }

  async function writeLyrics(capabilities: MusicCapabilitySnapshot): Promise<void> {
    const { form, lyricsVersion } = get();
    if (isInstrumental(form)) return;
    const capability = `lyrics_${lyricsVersion}` as const;
    if (!isCapabilityAvailable(capabilities, capability)) {
      return set({ lyricsError: capabilityUnavailableReason(capabilities, capability) });
    }
    const request = lyricsRequest(form, lyricsVersion);
    // Stored before sending, so that a reload at any later point finds the request to continue.
    storage.write({ vm_pending_lyrics: request });
    await order(request);
  }

  async function order(request: { version?: unknown }): Promise<void> {
    set({ ...NO_MESSAGES, lyricsBusy: true });
    try {
      // Runs before the record is cleared below, as `receive` still reads `isFormer` from it.
      // Requests of version v0 are not treated as paid, so their failure mentions no returned
      // points.
      receive(await runJob(request), request.version !== 'v0');
    } catch (error) {
      if (!isCancel(error)) set({ lyricsError: friendlyErrorMessage(error, t('lyrics_ai_error')) });
    } finally {
      storage.write({ vm_pending_lyrics: null });
      set({ lyricsBusy: false });
    }
  }

  /** Continues a lyrics request that a reload has left unanswered. */
  async function resume(): Promise<void> {
    // `isFormer` is only the page's own mark and is taken out of the request. It remains in
    // storage, where `receive` looks for it.
    const { isFormer: _, ...request } = asRecord(storage.json('vm_pending_lyrics'));
    // The busy check comes after the await, since the user may have started new lyrics in the
    // meantime.
    if (!(await isLyricsJobOpen(request)) || get().lyricsBusy) return;
    writing = order(request);
    await writing;
  }

  function showAiTab(): void {
    updateForm({ lyricsMode: 'ai' });
    set(NO_MESSAGES);
  }

  function clearLyrics(): void {
    updateForm({ lyrics: '', lyricsGeneratedByAi: false });
    // An AI title goes together with its lyrics, and a typed one stays.
    if (get().form.titleGeneratedByAi) setSongTitle('');
    showAiTab();
  }

  const setLyricsVersion = (lyricsVersion: LyricsVersion) => set({ lyricsVersion });

  function takeOffer(): void {
    const { lyricsOffer } = get();
    set(NO_MESSAGES);
    if (lyricsOffer) take(lyricsOffer);
  }

  return {
    runJob,
    take,
    receive,
    resume,
    written: () => writing,
    actions: { generateLyrics, takeOffer, showAiTab, clearLyrics, setLyricsVersion },
  };
}
