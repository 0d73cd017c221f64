import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asList, asRecord, asText } from '@/lib/values';
import { isRefusal } from '@/services/api/failures';
import { followJob } from '@/services/api/followJob';
import { hasSeparationFailed } from '@/services/music/model/separation';
import {
  isSeparationOpen,
  querySeparation,
  SEPARATION_POLL_MS,
  type SeparationTicket,
  submitSeparation,
} from '@/services/music/separation';
import { listStemImports, requestStemImport, type SeparationJob } from './stemImports';

export interface LeftSeparation extends SeparationJob {
  /** Identifies a separation that was sent but not answered, and so has no hash yet. */
  sourceUrl: string;
}

const storedJobs = userRecord<LeftSeparation[]>({
  key: (userId) => `vesaro_audio_lab_left_separations_${userId}`,
  parse: (json) =>
    asList(json).filter((job): job is LeftSeparation => {
      const { hash, sourceUrl } = asRecord(job);
      return asText(hash) !== '' || asText(sourceUrl) !== '';
    }),
  isEmpty: (jobs) => jobs.length === 0,
});

const isSame = (job: LeftSeparation, other: LeftSeparation): boolean =>
  job.hash === other.hash &&
  (job.hash !== '' || (job.sourceUrl === other.sourceUrl && job.modelKey === other.modelKey));

/** A repeated submission gets the first one's answer, and isn't charged again. */
async function resubmit({ sourceUrl, modelKey }: LeftSeparation): Promise<SeparationTicket> {
  if (await isSeparationOpen(sourceUrl, modelKey)) return submitSeparation(sourceUrl, modelKey);
  throw new Error('The separation was refused, or is too old to be sent again.');
}

interface LeftSeparations {
  /** Saves the stems to the vault when they are ready. `answer` is that of the submission, if it is still awaited. */
  add(job: LeftSeparation, answer?: Promise<SeparationTicket>): void;
  /** Hands a separation over to the lab, which follows it from now on. Null if there is none with a hash. */
  take(sourceUrl: string, modelKey: string): SeparationTicket | null;
}

/** Paid separations of songs that the lab no longer shows. They continue in the background, also after a reload. */
export const leftSeparations = userStore<LeftSeparations>(({ userId, signal: userSignal }) => {
  const replace = (job: LeftSeparation, ...by: LeftSeparation[]) =>
    storedJobs.update(userId, (jobs) => (jobs ?? []).flatMap((other) => (isSame(job, other) ? by : other)));

  /** By song and model. */
  const followed = new Map<string, AbortController>();

  async function finish(job: SeparationJob, signal: AbortSignal): Promise<void> {
    const { status, realHash, files } = await followJob({
      ask: () => querySeparation(job),
      hasEnded: (progress) => progress.status === 'done' || hasSeparationFailed(progress.status),
      intervalMs: SEPARATION_POLL_MS,
      signal,
    });
    if (status === 'done' && job.remote && realHash) {
      return finish({ ...job, hash: realHash, remote: false }, signal);
    }
    const answered = <Reply>(ask: () => Promise<Reply>) =>
      followJob({ ask, hasEnded: () => true, intervalMs: SEPARATION_POLL_MS, signal });
    const saved = await answered(() => listStemImports(job.hash));
    for (const file of files) {
      if (saved.some(({ fileUrl }) => fileUrl === file.url)) continue;
      await answered(() => requestStemImport(job, file));
    }
  }

  async function run(left: LeftSeparation, answer?: Promise<SeparationTicket>): Promise<void> {
    let job = left;
    const ending = new AbortController();
    userSignal.addEventListener('abort', () => ending.abort());
    followed.set(left.sourceUrl + left.modelKey, ending);
    try {
      if (!job.hash) {
        job = { ...left, ...(await (answer ?? resubmit(left))) };
        replace(left, job);
      }
      await finish(job, ending.signal);
      replace(job);
    } catch (error) {
      if (ending.signal.aborted) return;
      console.error('[AudioLab] stems of an earlier song were not saved:', error);
      // An expired session is renewed by the next visit, which then continues.
      if (isRefusal(error)) replace(job);
    }
  }

  for (const job of storedJobs.read(userId) ?? []) void run(job);
  return {
    add(job, answer) {
      storedJobs.update(userId, (jobs) => [...(jobs ?? []).filter((other) => !isSame(job, other)), job]);
      void run(job, answer);
    },
    take(sourceUrl, modelKey) {
      const jobs = storedJobs.read(userId) ?? [];
      const job = jobs.find((left) => left.sourceUrl === sourceUrl && left.modelKey === modelKey);
      if (!job) return null;
      followed.get(sourceUrl + modelKey)?.abort();
      replace(job);
      return job.hash ? { hash: job.hash, remote: Boolean(job.remote) } : null;
    },
  };
});
