import { reportStorageFull } from '@/lib/storage/storageFull';
import { storedRecord } from '@/lib/storage/storedRecord';
import { asList, asRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { isMusicJobTerminal, type MusicJob, type MusicJobKind } from '../model/musicJob';

const MAX_STORED_JOBS = 30;

const isJob = (entry: unknown): entry is MusicJob => typeof asRecord(entry).id === 'string';

/**
 * The jobs that were started on this device, oldest first, so that they can be followed again after their
 * page was left or killed.
 */
const storedJobs = storedRecord('vesaro_music_generation_jobs_v1', (parsed) => asList(parsed).filter(isJob));

const readJobs = (): MusicJob[] => storedJobs.read() ?? [];

/** Merges the job into its stored copy, moves it to the end of the list and returns the merged record. */
export function upsertMusicJob(job: MusicJob): MusicJob {
  if (!isJob(job)) return job;
  const jobs = readJobs();
  const merged = { ...jobs.find(({ id }) => id === job.id), ...job };
  const changed = [...jobs.filter(({ id }) => id !== job.id), merged].slice(-MAX_STORED_JOBS);
  if (!storedJobs.write(changed)) reportStorageFull();
  return merged;
}

export function removeMusicJob(jobId: string): void {
  storedJobs.write(readJobs().filter(({ id }) => id !== jobId));
}

/** The unfinished jobs of every account on this device. */
export const listActiveMusicJobs = (): MusicJob[] => readJobs().filter((job) => !isMusicJobTerminal(job));

/**
 * The jobs that a page resumes at mount: the unfinished ones of these kinds, without those of other accounts.
 */
export function listResumableMusicJobs(kinds: readonly MusicJobKind[]): MusicJob[] {
  const authUid = getAuthUid();
  return listActiveMusicJobs().filter(
    ({ client_kind: kind, client_uid: owner }) =>
      kind !== undefined && kinds.includes(kind) && (!owner || owner === authUid),
  );
}
