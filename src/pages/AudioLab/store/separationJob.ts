/*
 * Submits a separation of the current song, polls it and has its stems saved. A job is 'creating'
 * until its hash arrives and 'waiting' after that; the store watcher reacts to this change by
 * starting the poller, and a 'done' answer leads to the import. Replies that arrive after the song
 * has changed are ignored here, which the source round detects. `poller` and `submission` are
 * shared by the functions, so a poller that has ended must be cleared before another can start.
 */
import { type Poller, type PollRun, startPoller } from '@/lib/async/poller';
import { watchStore } from '@/lib/state/watchStore';
import { isUndecided } from '@/services/api/failures';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { capabilityUnavailableReason } from '@/services/music/model/capabilities';
import { canSeparate, hasSeparationFailed } from '@/services/music/model/separation';
import {
  isSeparationBusy,
  isSeparationOpen,
  querySeparation,
  SEPARATION_POLL_MS,
  type SeparationTicket,
  submitSeparation,
} from '@/services/music/separation';
import { type LeftSeparation, leftSeparations } from './leftSeparations';
import { type AudioLabState, NO_JOB } from './record';
import { failureText, type LabSession, labText, NO_JOB_PROGRESS } from './session';
import { autoImportStems } from './stemImports';

const REAL_HASH_DELAY_MS = 1200;
/**
 * Statuses with which a job that has a hash may still be running. A 'creating' job without a hash
 * is handled separately, as there is nothing to query yet.
 */
const RESUMABLE_STATUSES = ['waiting', 'processing', 'creating', ''];

export function createSeparationJobs(session: LabSession) {
  const { get, set, commit, sourceRound } = session;
  let poller: Poller | undefined;
  /** Passed on if the user changes the song before the answer. */
  let submission: { job: LeftSeparation; answer: Promise<SeparationTicket> } | undefined;

  async function pollSeparationJob({ signal, stop }: PollRun): Promise<void> {
    const isCurrent = sourceRound.watch();
    // Read anew at each poll, so the query after a change of hash uses the new one.
    const { mvsepHash: hash, mvsepRemote: remote, mvsepModelKey, mvsepSourceTitle } = get();
    const { status, message, realHash, files } = await querySeparation({
      hash,
      remote,
      modelKey: mvsepModelKey,
      sourceTitle: mvsepSourceTitle || undefined,
    });
    if (!isCurrent()) return;
    // Removes the message of an earlier query that was refused.
    set({ error: '' });
    // Patches the record only while it still holds the hash that was asked about, since `commit`
    // may reach a later visit with another job.
    const keep = (patch: Partial<AudioLabState>) =>
      commit((record) => (record.mvsepHash === hash ? patch : null));
    const mvsepMessage = friendlyErrorMessage(message, '');

    // For a remote job 'done' is only half the way: the real hash replaces the first one,
    // `mvsepRemote` becomes false, the status returns to 'waiting', and the next poll follows
    // after 1200 ms. The same poller goes on, so the watcher starts no second one.
    if (status === 'done' && remote && realHash) {
      keep({ mvsepHash: realHash, mvsepRemote: false, mvsepStatus: 'waiting', mvsepMessage });
      poller?.runIn(REAL_HASH_DELAY_MS);
      return;
    }
    // Precedes the check of `signal`, so that an answer arriving after polling was stopped is
    // still recorded. The files are written only with 'done'.
    keep({ mvsepStatus: status, mvsepMessage, ...(status === 'done' && { mvsepFiles: files }) });
    if (signal.aborted) return;
    if (status === 'done') {
      // Clearing `poller` as well as stopping it matters, because the watcher starts polling for
      // the next job only if there is none.
      stop();
      poller = undefined;
      set({ message: '' });
      await autoImportStems(session);
    } else if (hasSeparationFailed(status)) {
      stop();
      poller = undefined;
      set({ error: failureText(message, 'err_mvsep_failed') });
    }
  }

  function startPolling(): void {
    poller?.stop();
    poller = startPoller(pollSeparationJob, {
      intervalMs: SEPARATION_POLL_MS,
      firstDelayMs: 0,
      onError(error) {
        if (!isUndecided(error)) set({ error: failureText(error, 'err_mvsep_query_failed') });
      },
    });
  }

  // Also polls a job that an earlier visit has sent, and whose answer arrives only now.
  const stopWatching = watchStore(
    session.store,
    ({ mvsepHash, mvsepStatus }) => [mvsepHash !== '' && mvsepStatus === 'waiting'],
    ({ mvsepHash, mvsepStatus }) => {
      // `resume` may already have started the poller for this job.
      if (mvsepHash && mvsepStatus === 'waiting' && !poller) startPolling();
    },
  );

  function stopPolling(): void {
    poller?.stop();
    poller = undefined;
  }

  /** A paid job continues in the background. */
  function leaveRunningJob(): void {
    if (!session.userId) return;
    const { add } = leftSeparations(session.userId).getState();
    const { mvsepHash: hash, mvsepStatus, mvsepFiles, importedItems, ...state } = get();
    if (!hash) {
      // Hands over the pending promise too, so the background run awaits the same answer instead
      // of submitting again.
      if (mvsepStatus === 'creating' && submission) add(submission.job, submission.answer);
      return;
    }
    // A finished job is also handed over if a stem is missing from the vault: with four files and
    // three imported, it is. With all four imported and the status 'done', nothing is left to do.
    const isUnsaved = mvsepFiles.some(({ url }) => !importedItems[url]);
    if (!isUnsaved && !RESUMABLE_STATUSES.includes(mvsepStatus)) return;
    add({
      hash,
      remote: state.mvsepRemote,
      modelKey: state.mvsepModelKey,
      sourceTitle: state.mvsepSourceTitle,
      sourceUrl: state.sourceUrl,
    });
  }

  async function submitJob(modelKey: string): Promise<void> {
    const { sourceUrl, sourceTitle } = get();
    const isCurrent = sourceRound.watch();
    const creating = { mvsepStatus: 'creating', mvsepModelKey: modelKey };
    // Written before the request is sent, so that a reload in the meantime finds 'creating' with
    // its model, from which `resume` can continue.
    set({ ...NO_JOB, ...NO_JOB_PROGRESS, ...creating, error: '', message: '' });
    try {
      // A song that is chosen again isn't charged again while its separation still runs.
      const left = session.userId && leftSeparations(session.userId).getState().take(sourceUrl, modelKey);
      const answer = left ? Promise.resolve(left) : submitSeparation(sourceUrl, modelKey);
      // Set before the `await`, because `forget` may run during it and needs the promise.
      submission = { job: { hash: '', modelKey, sourceTitle, sourceUrl }, answer };
      const { hash, remote } = await answer;
      // If the song has changed, `forget` has already dealt with the promise.
      if (!isCurrent()) return;
      const job = {
        mvsepHash: hash,
        mvsepRemote: remote,
        mvsepModelKey: modelKey,
        mvsepSourceTitle: sourceTitle,
      };
      // Two visits may have waited for the same answer.
      commit((record) =>
        record.sourceUrl === sourceUrl && !record.mvsepHash ? { ...job, mvsepStatus: 'waiting' } : null,
      );
    } catch (error) {
      if (!isCurrent()) return;
      const text = isSeparationBusy(error) ? 'err_mvsep_queue_busy' : 'err_mvsep_create_failed';
      set({ mvsepStatus: '', error: failureText(error, text) });
    }
  }

  /** Continues a job that was sent, but not answered before the page was left or reloaded. */
  async function resubmitJob(): Promise<void> {
    const { sourceUrl, mvsepModelKey } = get();
    const isCurrent = sourceRound.watch();
    const isOpen = await isSeparationOpen(sourceUrl, mvsepModelKey);
    // During the request the song may have changed, the visit may have closed, or the hash may
    // have arrived through `commit`. In each case a second submission would be wrong.
    if (!isCurrent() || !session.isOpen() || get().mvsepHash) return;
    if (isOpen) await submitJob(mvsepModelKey);
    else set({ mvsepStatus: '', error: labText('err_mvsep_create_failed') });
  }

  return {
    async createSeparationJob(): Promise<void> {
      if (!canSeparate(session.capabilities())) {
        return set({ error: capabilityUnavailableReason(session.capabilities(), 'audio_stems') });
      }
      if (!get().sourceUrl) return set({ error: labText('err_mvsep_need_source') });
      await submitJob(get().modelKey);
    },

    /** Continues the stored job of the last visit. */
    resume(): void {
      // Stored files mean that the separation itself is over, so at most the import is continued.
      // Without files, a hash leads to polling, and 'creating' without a hash to a new submission.
      const { mvsepHash, mvsepStatus, mvsepFiles } = get();
      if (mvsepFiles.length > 0) {
        if (mvsepStatus === 'done') void autoImportStems(session);
      } else if (mvsepHash && RESUMABLE_STATUSES.includes(mvsepStatus)) startPolling();
      else if (mvsepStatus === 'creating') void resubmitJob();
    },

    /** The server's job keeps running, since it can't be cancelled. */
    forget(): void {
      // Must come first, as it reads the job that the last step clears. Ending the round before
      // that step keeps a late reply from filling the cleared state again.
      leaveRunningJob();
      stopPolling();
      sourceRound.end();
      set({ ...NO_JOB, ...NO_JOB_PROGRESS });
    },

    // Unlike `forget`, leaves the job in the record, so that the next visit can resume it.
    stop(): void {
      stopWatching();
      stopPolling();
    },
  };
}
