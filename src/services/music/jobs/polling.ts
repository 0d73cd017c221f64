import { isMusicJobTerminal, type MusicJob } from '../model/musicJob';
import { listActiveMusicJobs, removeMusicJob } from './jobList';
import { fetchMusicJob } from './musicJobs';

const DEFAULT_INTERVAL_MS = 2000;
const MIN_INTERVAL_MS = 500;

export interface MusicJobPollOptions {
  intervalMs?: number;
  /** Heard only between two requests, so a job that has just ended is still returned. */
  signal?: AbortSignal;
  onUpdate?: (job: MusicJob) => void;
}

function pause(delayMs: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', abort);
      resolve();
    }, delayMs);
    function abort() {
      clearTimeout(timer);
      reject(new DOMException('音乐任务轮询已取消', 'AbortError'));
    }
    if (signal?.aborted) abort();
    else signal?.addEventListener('abort', abort, { once: true });
  });
}

/** Follows a job to its end. An abort or a failed request rejects and leaves the job resumable. */
export async function pollMusicJob(
  id: string,
  { intervalMs = DEFAULT_INTERVAL_MS, signal, onUpdate }: MusicJobPollOptions = {},
): Promise<MusicJob> {
  for (;;) {
    const job = await fetchMusicJob(id);
    onUpdate?.(job);
    if (isMusicJobTerminal(job)) {
      if (job.status !== 'failed') removeMusicJob(job.id);
      return job;
    }
    await pause(Math.max(MIN_INTERVAL_MS, intervalMs), signal);
  }
}

/** Polls all jobs at once and never rejects: a job whose poll fails is reported and returned as it was given. */
export function resumeMusicJobs(
  onUpdate?: MusicJobPollOptions['onUpdate'],
  options: Omit<MusicJobPollOptions, 'onUpdate'> = {},
  jobs: readonly MusicJob[] = listActiveMusicJobs(),
): Promise<MusicJob[]> {
  const resume = (job: MusicJob) =>
    pollMusicJob(job.id, { ...options, onUpdate }).catch(() => {
      onUpdate?.(job);
      return job;
    });
  return Promise.all(jobs.map(resume));
}
