import { followJob } from '@/services/api/followJob';
import { errorStatus } from '@/services/api/replies';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { isMusicJobTerminal, type MusicJob } from '../model/musicJob';
import { listActiveMusicJobs, removeMusicJob } from './jobList';
import { fetchMusicJob } from './musicJobs';

const DEFAULT_INTERVAL_MS = 2000;
const MIN_INTERVAL_MS = 500;
const HTTP_NOT_FOUND = 404;

export interface MusicJobPollOptions {
  intervalMs?: number;
  signal?: AbortSignal;
  /** As for `followJob`. */
  limitMs?: number;
  onUpdate?: (job: MusicJob) => void;
}

/**
 * Follows a job until it has ended. Rejects after an abort or a refusal; the job can then be resumed, unless the
 * service doesn't know it any more.
 */
export async function pollMusicJob(
  id: string,
  { intervalMs = DEFAULT_INTERVAL_MS, signal, limitMs, onUpdate }: MusicJobPollOptions = {},
): Promise<MusicJob> {
  const job = await followJob<MusicJob>({
    ask: (asking) => fetchMusicJob(id, asking),
    hasEnded: isMusicJobTerminal,
    onUpdate,
    intervalMs: Math.max(MIN_INTERVAL_MS, intervalMs),
    signal,
    limitMs,
  }).catch((error) => {
    if (errorStatus(error) === HTTP_NOT_FOUND) removeMusicJob(id);
    throw error;
  });
  if (job.status !== 'failed') removeMusicJob(job.id);
  // The points of a failed job are refunded.
  notifyMembershipAccountChanged();
  return job;
}

/**
 * @public Pages follow each job with a `MusicJobRun`. This polls several at once and never rejects: a job
 * whose polling fails is reported and returned unchanged.
 */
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
