import { cancelMusicJob } from '@/services/music/jobs/musicJobs';
import { pollMusicJob } from '@/services/music/jobs/polling';
import type { MusicJob } from '@/services/music/model/musicJob';
import { isInterruption } from '../run/outcome';
import { overlayStatusOf } from '../run/progress';
import type { PageContext } from './state';

interface TrackedJob {
  submission: Promise<MusicJob>;
  /** Unknown until the submission is answered. */
  job?: MusicJob;
  controller: AbortController;
  cancellation?: Promise<Cancellation>;
}

interface Cancellation {
  /** The server is no longer working on the job. */
  isOver: boolean;
  job?: MusicJob;
}

/** A refused submission leaves nothing to cancel; after a lost one nobody knows. */
const requestCancel = (submission: Promise<MusicJob>): Promise<Cancellation> =>
  submission.then(
    ({ id }) =>
      cancelMusicJob(id).then(
        (job) => ({ isOver: true, job }),
        () => ({ isOver: false }),
      ),
    (error) => ({ isOver: !isInterruption(error) }),
  );

export type JobTracker = ReturnType<typeof createJobTracker>;

/** Follows the page's jobs from the moment they are sent, so that a cancel reaches every one of them. */
export function createJobTracker({ set, signal: userSignal }: PageContext) {
  const tracked = new Set<TrackedJob>();

  function abortPolls(): void {
    for (const { controller } of tracked) controller.abort();
  }
  userSignal.addEventListener('abort', abortPolls);

  function showStatus(): void {
    set({ overlayStatus: overlayStatusOf([...tracked].flatMap(({ job }) => job?.status ?? [])) });
  }

  async function track(start: Omit<TrackedJob, 'controller'>, timeoutMs?: number): Promise<MusicJob> {
    const entry: TrackedJob = { ...start, controller: new AbortController() };
    const { signal } = entry.controller;
    const timer = timeoutMs === undefined ? undefined : setTimeout(() => entry.controller.abort(), timeoutMs);
    const onUpdate = (job: MusicJob) => {
      entry.job = job;
      showStatus();
    };
    tracked.add(entry);
    try {
      const job = await entry.submission;
      signal.throwIfAborted();
      onUpdate(job);
      return await pollMusicJob(job.id, { signal, onUpdate });
    } catch (error) {
      // A job that finished between its last poll and the cancel has been paid for.
      const cancellation = await entry.cancellation;
      if (cancellation?.job?.status === 'succeeded') return cancellation.job;
      throw error;
    } finally {
      clearTimeout(timer);
      tracked.delete(entry);
      showStatus();
    }
  }

  async function cancel(entry: TrackedJob): Promise<boolean> {
    entry.cancellation ??= requestCancel(entry.submission);
    return (await entry.cancellation).isOver;
  }

  return {
    /** The job's last record. A time-out or a cancel rejects with an "AbortError". */
    follow: (submission: Promise<MusicJob>, timeoutMs?: number) => track({ submission }, timeoutMs),
    resume: (job: MusicJob) => track({ submission: Promise.resolve(job), job }),
    isFollowing: (id: string) => [...tracked].some(({ job }) => job?.id === id),

    /** Each promise tells whether the server stopped a job; those of `late` first wait for its submission. */
    cancelAll(): { inFlight: Promise<boolean>[]; late: Promise<boolean>[] } {
      const entries = [...tracked];
      abortPolls();
      return {
        inFlight: entries.filter(({ job }) => job).map(cancel),
        late: entries.filter(({ job }) => !job).map(cancel),
      };
    },
  };
}
