/*
 * Takes an order of songs from the press of the button to shown results, and leaves enough in
 * storage for a later session to find songs whose answers were lost. An order passes the form
 * checks, the lyrics and the price confirmation before its songs are sent, and `conclude` then
 * sorts what came back into shown, still outstanding and failed. A run, a cancel and a resume each
 * take their turn from the shared `runs`, and whichever began last may go on to change the page
 * after an await. A finished song is the exception, as it is adopted even when its run is over.
 * Stored pending and missed runs link these flows, so the order in which they are read and
 * overwritten matters.
 */
import type { ConfirmPrice } from '@/features/generation/useSongPrice';
import { latestOnly } from '@/lib/async/latestOnly';
import { wait } from '@/lib/async/timeLimit';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { friendlyErrorMessage, withReturnedPrice } from '@/services/membership/errors';
import { listResumableMusicJobs } from '@/services/music/jobs/jobList';
import { submitMusicJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { i18next } from '@/texts/setup';
import { formProblem, lyricsUsed } from '../form/checks';
import { isInstrumental, type MusicForm, SECTION } from '../form/form';
import { MUSIC_MODELS, modelCapability } from '../form/models';
import { buildMusicParams } from '../form/params';
import { autoLyricsRequest, type SongWords, songRequest } from '../form/requests';
import { formStyleTags } from '../form/summaries';
import { outcomeMessages, type RunOutcome, runOutcome, type SettledSong } from '../run/outcome';
import { isExpired, type PendingMusicRun, withoutFound, withoutRequest } from '../run/pendingRun';
import { settleRequest, startProgress } from '../run/progress';
import { musicResultFromJob, type RunSnapshot } from '../run/result';
import type { JobTracker } from './jobTracker';
import type { Lyrics } from './lyrics';
import type { Recovery } from './recovery';
import type { Results } from './results';
import { runSequentially, runStaggered } from './songBatch';
import type { MusicPageState, PageContext } from './state';
import { untitled } from './storedResults';

/** Gives the server a moment to store a song whose answer was lost. */
const SEARCH_DELAY_MS = 1500;
/**
 * How long the finished overlay stays up when the run itself brought songs.
 */
const CLOSE_DELAY_MS = 500;
/**
 * Shorter, because a run whose songs came only from the search has already waited
 * `SEARCH_DELAY_MS`.
 */
const CLOSE_AFTER_RECOVERY_MS = 300;

interface Dependencies {
  jobs: JobTracker;
  lyrics: Lyrics;
  results: Results;
  recovery: Recovery;
}

/**
 * The picked fields and `snapshot` also go into storage through `pendingRunOf`. The form, the
 * words and `isLive` last only as long as the run does.
 */
interface Run extends Pick<PendingMusicRun, 'since' | 'knownIds' | 'requestIds'> {
  form: MusicForm;
  words: SongWords;
  snapshot: RunSnapshot;
  isLive: () => boolean;
}

/**
 * A blank title becomes the untitled name and empty lyrics become null, so a stored snapshot can
 * be shown without looking at the form again.
 */
const snapshotOf = (form: MusicForm, { title, lyrics }: SongWords): RunSnapshot => ({
  songTitle: title.trim() || untitled(),
  tags: formStyleTags(form, i18next.language),
  params: { ...buildMusicParams(form), lyrics: lyrics || null },
});

/**
 * `unsentIds` repeats a part of `requestIds`: two sent songs and one unsent give a count of 3 with
 * the unsent id last. Without ids the result is null, which callers store to clear the record.
 */
function pendingRunOf(
  { since, knownIds, snapshot }: Run,
  sentIds: string[],
  unsentIds: string[] = [],
): PendingMusicRun | null {
  const requestIds = [...sentIds, ...unsentIds];
  const count = requestIds.length;
  return count > 0 ? { since, knownIds, count, requestIds, unsentIds, snapshot } : null;
}

/**
 * Runs one generation at a time, from the press of the button to its results. It continues when
 * the page is left.
 */
export function createGeneration(
  { get, set, storage, signal }: PageContext,
  { jobs, lyrics, results, recovery }: Dependencies,
) {
  const t = i18next.getFixedT(null, 'music');
  const runs = latestOnly();
  // Ends the current run with the page context, so that its next `isLive` check stops it.
  signal.addEventListener('abort', runs.end);

  // A counter and not a flag, so that two reveals in a row are two changes of state.
  const revealResult = () => set(({ revealTrigger }) => ({ revealTrigger: revealTrigger + 1 }));
  const restartRecovery = () => set(({ recoveryTrigger }) => ({ recoveryTrigger: recoveryTrigger + 1 }));
  const closeOverlay = (patch?: Partial<MusicPageState>) =>
    set({ generating: false, progress: null, ...patch });

  function forgetUnsent(): void {
    set({ unsentSongs: 0 });
    storage.write({ vm_unsent_songs: null });
  }

  /** Returns whether the form can't be submitted, and shows the reason. */
  function refuses(form: MusicForm, capabilities: MusicCapabilitySnapshot): boolean {
    // The same model can be available for vocal songs and not for instrumental ones, or the other
    // way round, so the capability depends on both.
    const capability = modelCapability(form.musicModel, isInstrumental(form));
    if (!isCapabilityAvailable(capabilities, capability)) {
      set({ error: capabilityUnavailableReason(capabilities, capability) });
      return true;
    }
    const problem = formProblem(form);
    if (!problem) return false;
    set({ error: t(problem, { max: MUSIC_MODELS[form.musicModel].maxLyricsLength }) });
    if (form.creationMode === 'pro' && problem !== 'gen_err_lyrics_too_long') {
      set(({ openSections }) => ({ openSections: [...openSections, SECTION.description] }));
    }
    return true;
  }

  /** Generates lyrics for a vocal song that has none. If that fails, the song is submitted without them. */
  async function songWords(form: MusicForm, isLive: () => boolean): Promise<SongWords> {
    // A function, because title and lyrics can change during the awaits below. Each call reads
    // them afresh, while the rest of the form stays as it was when the button was pressed.
    const words = () => ({
      title: get().songTitle,
      lyrics: lyricsUsed({ ...form, lyrics: get().form.lyrics }),
    });
    // If lyrics are being generated already, the song uses those.
    await lyrics.written();
    if (!isLive() || isInstrumental(form) || words().lyrics) return words();
    // A failure or a cancel becomes null here, so `words()` then returns empty lyrics and the
    // order still goes on.
    const job = await lyrics.runJob(autoLyricsRequest(form)).catch(() => null);
    if (job && isLive()) lyrics.take(job);
    return words();
  }

  // Doesn't reject when a song fails: each failure becomes a `SettledSong` with an error, so one
  // song can't break off its batch. `isReturned` is set only if the service itself reported an end
  // without success.
  async function requestSong(run: Run, requestId: string): Promise<SettledSong> {
    const { form, words, snapshot } = run;
    const model = MUSIC_MODELS[form.musicModel];
    try {
      const submit = (withdrawal: AbortSignal) =>
        submitMusicJob(songRequest(form, words), { requestId, withdrawal });
      const job = await jobs.follow(submit, model.timeoutMs);
      if (job.status !== 'succeeded') return { requestId, error: job.error_message, isReturned: true };
      // After a long sleep only the vault knows whether it still has the song, so the recovery decides.
      if (isExpired(run)) throw new DOMException('The song may have expired.', 'TimeoutError');
      return { requestId, result: musicResultFromJob(job, snapshot, model.id) };
    } catch (error) {
      // The expiry thrown above arrives here as well, without `isReturned`, just like a lost
      // connection.
      return { requestId, error };
    }
  }

  async function makeSong(run: Run, requestId: string): Promise<SettledSong> {
    // Written before the order goes out, so a reload meanwhile counts this song as ordered. For
    // the second of three songs that is 3 - 1 - 1 = 1 still unsent.
    storage.write({ vm_unsent_songs: run.requestIds.length - run.requestIds.indexOf(requestId) - 1 });
    const song = await requestSong(run, requestId);
    // Also after a cancel, since a finished song is paid for.
    if (song.result && results.adoptIfNew(song.result)) revealResult();
    set(({ progress }) => ({ progress: settleRequest(progress, requestId, Boolean(song.result)) }));
    return song;
  }

  /** Looks for the missing songs once, leaves the rest to the recovery loop, and shows the run's outcome. */
  async function conclude(run: Run, outcome: RunOutcome): Promise<void> {
    const hasSongs = outcome.results.length > 0;
    const searched = pendingRunOf(run, outcome.searchIds);
    // Stored before the wait and the search, so that a reload during either can still look for
    // these songs.
    storage.setPendingRun(searched);
    if (searched && !hasSongs) await wait(SEARCH_DELAY_MS);

    // Stays an empty list if there is nothing to search for, the run has ended or the search
    // brings nothing.
    const found = (searched && run.isLive() && (await recovery.recoverMusicResults(searched))) || [];
    if (!run.isLive()) return;
    // Of the songs searched for, only the interrupted ones stay pending, less those just found. If
    // none is left, null clears the record.
    const interrupted = pendingRunOf(run, outcome.interruptedIds);
    const outstanding = interrupted && withoutFound(interrupted, found);
    storage.setPendingRun(outstanding);

    if (hasSongs || found.length > 0) {
      // Only the vault has their covers.
      void results.refresh();
      await wait(hasSongs ? CLOSE_DELAY_MS : CLOSE_AFTER_RECOVERY_MS);
      if (!run.isLive()) return;
      revealResult();
    }
    closeOverlay({ ...outcomeMessages(outcome, found.length), recovering: false });
    if (outstanding) restartRecovery();
  }

  /** Orders nothing if `confirmPrice` finds that the user must first see another price. */
  async function generateMusic(
    capabilities: MusicCapabilitySnapshot,
    confirmPrice: ConfirmPrice,
  ): Promise<void> {
    const { form, generating, generationCount } = get();
    if (generating || refuses(form, capabilities)) return;

    // Begun only after the checks, since it takes the turn from whatever began before, such as a
    // cancel that still awaits its answers.
    const isLive = runs.begin();
    // The ids exist before anything is sent, so a song whose answer is lost can still be named in
    // storage and recognised later.
    const requestIds = Array.from({ length: generationCount }, () => randomUuid());
    // Set before the first await, so a second press finds `generating` true and returns.
    set({
      generating: true,
      overlayStatus: 'generating',
      progress: startProgress(requestIds),
      error: '',
      notice: '',
      unsentSongs: 0,
    });

    const token = await getOptionalAccessToken();
    if (!isLive()) return;
    if (!token) return closeOverlay({ error: t('gen_err_no_auth') });
    // The whole count is stored before the lyrics are written, so a reload at that point reports
    // all songs as never ordered.
    storage.write({ vm_unsent_songs: generationCount });
    const words = await songWords(form, isLive);
    if (!isLive()) return;
    // Not earlier, since another device can spend the free uses while lyrics are written. The form keeps those.
    const isConfirmed = await confirmPrice(isLive);
    if (!isLive()) return;
    // The stored count is left alone although the state says 0, so the next visit tells a user who
    // had already left that the songs were not ordered.
    if (!isConfirmed) return closeOverlay();

    const interrupted = storage.pendingRun();
    // An earlier run that still misses songs moves to the missed runs, or this run's record would
    // overwrite it.
    if (interrupted?.requestIds.length) {
      storage.setMissedRuns([...storage.missedRuns(), interrupted]);
      storage.setPendingRun(null);
    }
    // Time and known vault ids are taken before the first order, so they describe the vault as it
    // was without this run's songs.
    const start = { since: Date.now(), knownIds: results.vaultIds(), requestIds };
    results.retireCurrent(lyricsUsed(form));
    const run: Run = { ...start, form, words, snapshot: snapshotOf(form, words), isLive };
    const runBatch = MUSIC_MODELS[form.musicModel].isSequential ? runSequentially : runStaggered;
    const songs = await runBatch({
      requestIds,
      isLive,
      makeSong: (requestId) => makeSong(run, requestId),
      markPending: (sentIds, unsentIds) => storage.setPendingRun(pendingRunOf(run, sentIds, unsentIds)),
    });
    // After a cancel nothing is concluded, because `cancelGeneration` decides what becomes of the
    // stored run.
    if (isLive()) await conclude(run, runOutcome(songs));
  }

  async function cancelGeneration(): Promise<void> {
    // Taking the turn stops the live run from sending more, and also overrules an earlier cancel
    // that is still waiting.
    const isLatest = runs.begin();
    const cancellations = jobs.cancelAll();
    closeOverlay();
    forgetUnsent();
    const accepted = await Promise.all(cancellations);
    if (!isLatest()) return;
    // A single refusal is enough to keep the stored run, since that song may still be finished.
    // With no jobs to cancel the list is empty and the run is simply cleared.
    if (accepted.includes(false)) {
      set({ notice: t('gen_cancel_failed') });
      return restartRecovery();
    }
    storage.setPendingRun(null);
    set({ recovering: false });
  }

  /** The words and the style that a song was submitted with, else those of the form as it is now. */
  function snapshotOfJob(job: MusicJob): RunSnapshot {
    const runs = [storage.pendingRun(), ...storage.missedRuns()];
    const run = runs.find((some) => some?.requestIds.includes(job.client_request_id ?? ''));
    if (run?.snapshot) return run.snapshot;
    const { form } = get();
    return snapshotOf(form, { title: job.song_title ?? '', lyrics: lyricsUsed(form) });
  }

  function takeResumed(job: MusicJob): void {
    if (job.client_kind === 'lyrics') {
      lyrics.receive(job);
      // Cleared only after `receive`, which reads from this record whether the lyrics belong to a
      // former creation.
      storage.write({ vm_pending_lyrics: null });
      return;
    }
    const run = storage.pendingRun();
    if (run) recovery.countSent(run, [job.client_request_id ?? '']);
    // Only the vault knows whether it still has the song, so the recovery decides.
    if (run && isExpired(run) && job.status === 'succeeded') return;
    // Must come before the stored run is shortened, because the job's words are looked up by its
    // request id in that run.
    const snapshot = snapshotOfJob(job);
    const outstanding = run && withoutRequest(run, job.client_request_id);
    storage.setPendingRun(outstanding);
    if (!outstanding) set({ recovering: false });
    if (job.status === 'failed') {
      const reason = friendlyErrorMessage(job.error_message, t('gen_err_platform'));
      set({ error: withReturnedPrice(reason, 'uses') });
    }
    // A failed job has by now left the pending run and shown its reason, so only a playable song
    // goes on to be adopted.
    if (job.status !== 'succeeded' || !job.audio_url) return;
    if (results.adoptIfNew(musicResultFromJob(job, snapshot))) revealResult();
  }

  /** Follows the jobs that an earlier session, or a lost connection, left unfinished. */
  async function resumeJobs(): Promise<void> {
    const unfinished = listResumableMusicJobs(['music', 'lyrics']).filter(({ id }) => !jobs.isFollowing(id));
    if (unfinished.length === 0) return;
    // A running generation keeps its overlay, so the resume must not close it. Otherwise the
    // resume takes the turn, and a later cancel takes it away again.
    const ownsOverlay = get().generating ? () => false : runs.begin();
    set({ generating: true });
    // One job that rejects doesn't hold up the others. It isn't passed to `takeResumed`, so its
    // song stays in the stored run for the recovery started below.
    await Promise.allSettled(unfinished.map((job) => jobs.resume(job).then(takeResumed)));
    void results.refresh();
    if (ownsOverlay()) closeOverlay();
    restartRecovery();
  }

  return { generateMusic, cancelGeneration, resumeJobs, forgetUnsent };
}
