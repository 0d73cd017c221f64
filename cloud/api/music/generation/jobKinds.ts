import type { Context } from 'hono';
import type { MusicCapabilityKey } from '@/services/music/model/capabilities';
import type { MusicJob, MusicJobKind } from '@/services/music/model/musicJob';
import {
  type CloudEnv,
  HttpError,
  type Job,
  type JobKind,
  type JobStartOptions,
  type Jobs,
} from '../../../contract';
import { progressOf } from '../../../jobs';
import { requireCapability } from './capabilities';

const KIND_PREFIX = 'music.';
/**
 * Makes a job fail, like a payment sandbox's test card, so that anybody can see the failure and its refund.
 */
const FAILURE_MARKER = '#fail';
const QUEUED_UNTIL = 0.2;
const RECONCILING_FROM = 0.85;

export type MusicJobResult = Omit<MusicJob, 'id' | 'status'>;

const isDoomed = ({ input }: Job): boolean => JSON.stringify(input).includes(FAILURE_MARKER);

function statusOf(job: Job, now: number): string {
  if (job.status !== 'running') return job.status;
  const progress = progressOf(job, now);
  if (progress < QUEUED_UNTIL) return 'queued';
  if (progress < RECONCILING_FROM) return 'running';
  return isDoomed(job) ? 'retry_wait' : 'reconciling';
}

/** The response of every call about a music job. */
export function replyWithJob(c: Context<CloudEnv>, job: Job) {
  const record: MusicJob = {
    ...(job.result as MusicJobResult | null),
    id: job.id,
    status: statusOf(job, c.get('now')),
    error_message: job.error ?? undefined,
  };
  return c.json({ ok: true, job: record });
}

/** One of the caller's music jobs, or a 404. */
export async function findMusicJob(c: Context<CloudEnv>, jobs: Jobs, id: string): Promise<Job> {
  const job = await jobs.find(c, id);
  if (!job.kind.startsWith(KIND_PREFIX)) throw new HttpError(404, '任务不存在');
  return job;
}

/** Registers a kind of music job. Returns a function that submits one and builds the route's response. */
export function defineMusicJob<Input>(jobs: Jobs, name: MusicJobKind, kind: JobKind<Input, MusicJobResult>) {
  const start = jobs.kind<Input, MusicJobResult>(`${KIND_PREFIX}${name}`, {
    ...kind,
    finish(rows, job) {
      if (isDoomed(job)) throw new HttpError(502, '供应商生成失败，请稍后重试');
      return kind.finish(rows, job);
    },
  });

  return async (
    c: Context<CloudEnv>,
    input: Input,
    { capability, charge, ...options }: JobStartOptions & { capability: MusicCapabilityKey },
  ) => {
    const job = await start(c, input, {
      ...options,
      async charge(rows) {
        requireCapability(c, capability);
        return (await charge?.(rows)) ?? 0;
      },
    });
    return replyWithJob(c, job);
  };
}
