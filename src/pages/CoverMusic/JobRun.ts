import { cancelMusicJob } from '@/services/music/jobs/musicJobs';
import { pollMusicJob } from '@/services/music/jobs/polling';
import type { MusicJob } from '@/services/music/model/musicJob';

/** One server job from before its submission to its end. Ending the wait and cancelling the job are separate. */
export class JobRun {
  /** Empty until the submission is answered. */
  jobId = '';
  isCancelled = false;
  private readonly wait = new AbortController();

  /** The wait also ends when `lifetime` is aborted. */
  constructor(
    private readonly lifetime: AbortSignal,
    private readonly cancelReason = 'user_cancelled',
  ) {}

  get isStopped(): boolean {
    return this.wait.signal.aborted;
  }

  /** Submits the job and follows it. One that was cancelled in the meantime is cancelled as soon as it has an ID. */
  async start(submit: () => Promise<MusicJob>): Promise<MusicJob> {
    this.lifetime.throwIfAborted();
    this.wait.signal.throwIfAborted();
    this.jobId = (await submit()).id;
    if (this.isCancelled) await this.cancel();
    return this.follow(this.jobId);
  }

  /** Resolves with the ended job; rejects when the wait is stopped first. */
  async follow(jobId: string): Promise<MusicJob> {
    this.jobId = jobId;
    this.lifetime.throwIfAborted();
    this.wait.signal.throwIfAborted();
    this.lifetime.addEventListener('abort', this.stop);
    try {
      return await pollMusicJob(jobId, { signal: this.wait.signal });
    } finally {
      this.lifetime.removeEventListener('abort', this.stop);
    }
  }

  /** Ends the wait. The job goes on, and can be resumed. */
  readonly stop = (): void => this.wait.abort();

  /** Never rejects: a job that couldn't be cancelled stays in the job list. */
  async cancel(): Promise<void> {
    this.isCancelled = true;
    if (this.jobId) await cancelMusicJob(this.jobId, this.cancelReason).catch(() => {});
  }
}
