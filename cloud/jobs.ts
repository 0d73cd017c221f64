import { setTimeout as sleep } from 'node:timers/promises';
import type { Context, MiddlewareHandler } from 'hono';
import {
  type CloudEnv,
  type Database,
  HttpError,
  type Job,
  type JobKind,
  type JobStartOptions,
  type Jobs,
  type Queries,
  type StartedJob,
} from './contract';
import { refund } from './records/points';
import { requireOwnedRow } from './records/requireOwnedRow';
import { requireProfile } from './requests';

const RESULT_POLL_MS = 100;

/**
 * Jobs take time, which is measured by the clock of their owner's requests. They need no timers: a job that
 * is due is finished before the owner's next call is answered.
 */
export function createJobs(db: Database) {
  const kinds = new Map<string, JobKind<never, unknown>>();

  async function end(job: Job) {
    try {
      await db.transaction(async (rows) => {
        // Another call of the owner may have ended the job meanwhile.
        if (!(await settle(rows, job.id, 'succeeded'))) return;
        const result = await kinds.get(job.kind)!.finish(rows, job as Job<never>);
        await rows.query('update jobs set result = $2 where id = $1', [job.id, JSON.stringify(result)]);
      });
    } catch (error) {
      if (!(error instanceof HttpError)) console.error(`[jobs] ${job.kind}`, error);
      await db.transaction((rows) => settle(rows, job.id, 'failed', reasonOf(error)));
    }
  }

  const finishDue: MiddlewareHandler<CloudEnv> = async (c, next) => {
    const profileId = c.get('caller')?.profileId;
    if (profileId) {
      const due = await db.query<Job>(
        "select * from jobs where user_id = $1 and status = 'running' and due_at <= $2 order by due_at",
        [profileId, new Date(c.get('now'))],
      );
      for (const job of due) await end(job);
    }
    await next();
  };

  async function find(c: Context<CloudEnv>, id: string): Promise<Job> {
    return requireOwnedRow<Job>(db, 'jobs', requireProfile(c), id, '任务不存在');
  }

  const jobs: Jobs = {
    kind<Input, Result>(name: string, kind: JobKind<Input, Result>) {
      kinds.set(name, kind as JobKind<never, unknown>);

      return (
        c: Context<CloudEnv>,
        input: Input,
        { requestId, charge, seconds = kind.seconds, rows: transaction }: JobStartOptions = {},
      ) => {
        const { profileId } = requireProfile(c);
        const request = requestId || null;
        const startedAt = c.get('now');
        const start = async (rows: Queries): Promise<StartedJob<Input, Result>> => {
          const known = await rows.one<Job<Input, Result>>(
            'select * from jobs where user_id = $1 and kind = $2 and request_id = $3',
            [profileId, name, request],
          );
          if (known) return { ...known, isRepeated: true };
          const spent = (await charge?.(rows)) ?? 0;
          const cost = typeof spent === 'number' ? { points: spent, freeGenerations: 0 } : spent;
          const started = await rows.one<Job<Input, Result>>(
            `insert into jobs (user_id, kind, request_id, input, points, free_generations, started_at, due_at)
              values ($1, $2, $3, $4, $5, $6, $7, $8) returning *`,
            [
              profileId,
              name,
              request,
              JSON.stringify(input),
              cost.points,
              cost.freeGenerations,
              new Date(startedAt),
              new Date(startedAt + seconds * 1000),
            ],
          );
          return { ...started!, isRepeated: false };
        };
        return transaction ? start(transaction) : db.transaction(start);
      };
    },

    find,

    async resultOf<Result>(c: Context<CloudEnv>, started: Job<unknown, Result>): Promise<Result> {
      const dueAt = Date.now() + started.due_at.getTime() - c.get('now');
      let job: Job = started;
      // When a test has advanced the clock, another call of the owner ends the job earlier.
      while (job.status === 'running') {
        if (Date.now() >= dueAt) await end(job);
        else await sleep(RESULT_POLL_MS);
        job = await find(c, job.id);
      }
      // The code distinguishes this from a server error, after which the job may still be running.
      if (job.status !== 'succeeded') {
        const message = job.error ?? '任务已取消';
        throw new HttpError(422, { code: 'JOB_FAILED', message, returned_points: job.points });
      }
      return job.result as Result;
    },

    async list(c: Context<CloudEnv>, kind: string): Promise<Job[]> {
      const { profileId } = requireProfile(c);
      return db.query<Job>(
        'select * from jobs where user_id = $1 and kind = $2 order by started_at desc, id',
        [profileId, kind],
      );
    },

    async cancel(c: Context<CloudEnv>, id: string): Promise<Job> {
      const job = await find(c, id);
      await db.transaction((rows) => settle(rows, job.id, 'cancelled'));
      return find(c, id);
    },
  };

  return { jobs, finishDue };
}

/** From 0 to 1. */
export function progressOf({ status, started_at, due_at }: Job, now: number): number {
  if (status !== 'running') return 1;
  return Math.min(1, Math.max(0, (now - started_at.getTime()) / (due_at.getTime() - started_at.getTime())));
}

/** A job's error is plain text, which the app searches for the code of a refusal. */
function reasonOf(error: unknown): string {
  if (!(error instanceof HttpError)) return '生成失败，请稍后重试';
  return typeof error.detail === 'string' ? error.message : `${error.detail.code}: ${error.message}`;
}

/** Returns false for a job that had already ended. */
async function settle(rows: Queries, id: string, status: Job['status'], error: string | null = null) {
  const job = await rows.one<Job>(
    "update jobs set status = $2, error = $3 where id = $1 and status = 'running' returning *",
    [id, status, error],
  );
  if (job && status !== 'succeeded') {
    const charge = { points: job.points, freeGenerations: job.free_generations };
    await refund(rows, job.user_id, charge, job.started_at.getTime());
  }
  return job !== null;
}
