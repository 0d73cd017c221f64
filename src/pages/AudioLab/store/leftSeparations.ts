import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asList, asRecord, asText } from '@/lib/values';
import { isRefusal } from '@/services/api/failures';
import { followJob } from '@/services/api/followJob';
import { hasSeparationFailed } from '@/services/music/model/separation';
import { querySeparation, SEPARATION_POLL_MS } from '@/services/music/separation';
import { requestStemImport, type SeparationJob } from './stemImports';

const storedJobs = userRecord<SeparationJob[]>({
  key: (userId) => `vesaro_audio_lab_left_separations_${userId}`,
  parse: (json) => asList(json).filter((job): job is SeparationJob => asText(asRecord(job).hash) !== ''),
  isEmpty: (jobs) => jobs.length === 0,
});

interface LeftSeparations {
  /** Puts the stems into the vault once they are there. */
  add(job: SeparationJob): void;
}

/** Paid separations whose song is no longer the lab's: they go on behind it, also after a reload. */
export const leftSeparations = userStore<LeftSeparations>(({ userId, signal }) => {
  const forget = ({ hash }: SeparationJob) =>
    storedJobs.update(userId, (jobs) => (jobs ?? []).filter((job) => job.hash !== hash));

  async function finish(job: SeparationJob): Promise<void> {
    const { status, realHash, files } = await followJob({
      ask: () => querySeparation(job),
      hasEnded: (progress) => progress.status === 'done' || hasSeparationFailed(progress.status),
      intervalMs: SEPARATION_POLL_MS,
      signal,
    });
    if (status === 'done' && job.remote && realHash) return finish({ ...job, hash: realHash, remote: false });
    for (const file of files) {
      await followJob({
        ask: () => requestStemImport(job, file),
        hasEnded: () => true,
        intervalMs: SEPARATION_POLL_MS,
        signal,
      });
    }
  }

  const run = (job: SeparationJob) =>
    finish(job).then(
      () => forget(job),
      (error) => {
        console.error('[AudioLab] stems of an earlier song were not saved:', error);
        // A sign-in that has run out is renewed by the next visit.
        if (!signal.aborted && isRefusal(error)) forget(job);
      },
    );

  for (const job of storedJobs.read(userId) ?? []) void run(job);
  return {
    add(job) {
      storedJobs.update(userId, (jobs) => [...(jobs ?? []), job]);
      void run(job);
    },
  };
});
