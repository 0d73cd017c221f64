import { untilAborted } from '@/lib/async/timeLimit';
import { isUndecided } from '@/services/api/failures';
import type { MusicJob } from '../model/musicJob';
import { cancelMusicJob } from './musicJobs';
import { pollMusicJob } from './polling';

export interface MusicJobRunOptions {
  /** Ends the wait for an accepted job, as for `followJob`. */
  limitMs?: number;
  cancelReason?: string;
  onUpdate?(job: MusicJob): void;
}

interface Cancellation {
  /** The service has stopped working on the job. */
  isOver: boolean;
  job?: MusicJob;
}

/**
 * One server job, from before its submission until it has ended. `stop` only ends the wait for it; `cancel`
 * also cancels the job.
 */
export class MusicJobRun {
  /** Null until the submission is answered. */
  job: MusicJob | null = null;
  private submission: Promise<MusicJob> | null = null;
  private cancellation: Promise<Cancellation> | null = null;
  private readonly wait = new AbortController();
  private readonly withdrawal = new AbortController();

  /** The wait also ends when `lifetime` is aborted. */
  constructor(
    private readonly lifetime: AbortSignal,
    private readonly options: MusicJobRunOptions = {},
  ) {}

  get isStopped(): boolean {
    return this.wait.signal.aborted || this.lifetime.aborted;
  }

  get isCancelled(): boolean {
    return this.cancellation !== null;
  }

  /** Submits the job and resolves with its last record; rejects when the wait ends first. */
  async start(submit: (withdrawal: AbortSignal) => Promise<MusicJob>): Promise<MusicJob> {
    const { limitMs, onUpdate } = this.options;
    const record = (job: MusicJob) => {
      this.job = job;
      onUpdate?.(job);
    };
    this.lifetime.throwIfAborted();
    this.wait.signal.throwIfAborted();
    this.lifetime.addEventListener('abort', this.stop);
    try {
      this.submission = submit(this.withdrawal.signal);
      const { signal } = this.wait;
      const submitted = await untilAborted(signal, this.submission);
      record(submitted);
      return await pollMusicJob(submitted.id, { signal, limitMs, onUpdate: record });
    } catch (error) {
      // A job that finished before it could be cancelled was charged, so its result is returned.
      const cancelled = await this.cancellation;
      if (cancelled?.job?.status === 'succeeded') return cancelled.job;
      throw error;
    } finally {
      this.lifetime.removeEventListener('abort', this.stop);
    }
  }

  /** Follows a job that an earlier run has submitted. */
  resume(job: MusicJob): Promise<MusicJob> {
    this.job = job;
    return this.start(async () => job);
  }

  /** Ends the wait. The job continues, and can be resumed. */
  readonly stop = (): void => this.wait.abort();

  /**
   * Ends the wait at once, and cancels the job as soon as its id is known. Returns whether the service has
   * stopped working on it. A job that couldn't be cancelled stays in the job list.
   */
  async cancel(): Promise<boolean> {
    this.cancellation ??= this.requestCancel();
    this.withdrawal.abort();
    this.stop();
    return (await this.cancellation).isOver;
  }

  private async requestCancel(): Promise<Cancellation> {
    try {
      const job = await (this.submission ?? this.job ?? Promise.reject(new Error('never submitted')));
      this.job ??= job;
      return await cancelMusicJob(job.id, this.options.cancelReason).then(
        (job) => ({ isOver: true, job }),
        () => ({ isOver: false }),
      );
    } catch (error) {
      // After a refused submission there is no job to cancel. If its answer was lost, there may be one.
      return { isOver: !isUndecided(error) };
    }
  }
}
