/*
 * Serves the life of a video task: starting, listing, retrying and cancelling it. A task is a
 * lasting row that points to its current job, and each retry moves that pointer to a new job while
 * the task keeps its id. Status, result and error are read from the job, so the task row holds no
 * state of its own that could disagree. Starting and retrying run the job, the charge and the
 * change to the task row on one transaction's rows.
 */
import type { Context } from 'hono';
import { z } from 'zod';
import { VIDU_MODE_IDS, type ViduTask } from '@/services/mv/model/vidu';
import { type CloudEnv, HttpError, type Job, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { progressOf } from '../../jobs';
import { spendPoints } from '../../records/points';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { pageOf, requireProfile } from '../../requests';
import { CAPABILITIES, priceKeyOf } from './vidu/catalogue';
import { planTask, type TaskPlan, taskPayload } from './vidu/planTask';
import { renderTask, type TaskOutput } from './vidu/renderTask';

type Attempt = Job<TaskPlan, TaskOutput>;

/** The status that a running task reports until each share of its duration has passed. */
const PHASES = [
  { until: 0.3, status: 'queued' },
  { until: 0.4, status: 'submitting' },
  { until: 0.5, status: 'submitted' },
] as const;

function listedTask(id: string, job: Attempt, now: number): ViduTask {
  const { mode, settings } = job.input;
  // The first phase whose limit lies above the progress wins, so the list must stay in ascending
  // order. A progress of 0.35 gives "submitting"; from 0.5 on nothing matches and the task is
  // "processing".
  const phase = PHASES.find(({ until }) => progressOf(job, now) < until)?.status ?? 'processing';
  return {
    id,
    mode,
    model: settings.model,
    status: job.status === 'running' ? phase : job.status,
    ...job.result,
    error_message: job.error,
    settings,
    created_at: job.started_at.toISOString(),
  };
}

export const viduTasks: RouteModule = (routes, { db, jobs }) => {
  const render = jobs.kind('vidu-task', renderTask);

  // The charge is a callback on the same rows as the job, so a transaction that fails takes the
  // payment back with it. The price depends on the mode alone, not on the length or the number of
  // prompts.
  const start = (c: Context<CloudEnv>, rows: Queries, plan: TaskPlan, requestId: string) =>
    render(c, plan, {
      rows,
      requestId,
      charge: () => spendPoints(rows, requireProfile(c).profileId, priceKeyOf(plan.mode), 1, c.get('now')),
    });

  const reply = (c: Context<CloudEnv>, id: string, job: Attempt) =>
    c.json({ ok: true, task: listedTask(id, job, c.get('now')) });

  // Finds the task among the user's own and loads its latest attempt. After a retry, the id of
  // that job differs from the id of the task, so callers must not mix the two.
  async function ownTask(c: Context<CloudEnv>) {
    const { id, job_id } = await requireOwnedRow<{ id: string; job_id: string }>(
      db,
      'vidu_tasks',
      requireProfile(c),
      c.req.param('id'),
      '任务不存在',
    );
    return { id, job: (await jobs.find(c, job_id)) as Attempt };
  }

  routes.get('/api/vidu-video/capabilities', (c) => {
    requireProfile(c);
    return c.json({ ok: true, ...CAPABILITIES });
  });

  routes.get('/api/vidu-video/tasks', async (c) => {
    // The job's own columns include an id, hence the alias for the task's. Sorting by the start of
    // the current job moves a retried task to the top; the ordinal settles ties.
    const found = await db.query<Attempt & { task_id: string }>(
      `select jobs.*, task.id as task_id from vidu_tasks task join jobs on jobs.id = task.job_id
        where task.user_id = $1 order by jobs.started_at desc, task.ordinal desc limit $2`,
      [requireProfile(c).profileId, pageOf(c).limit],
    );
    return c.json({ ok: true, tasks: found.map((job) => listedTask(job.task_id, job, c.get('now'))) });
  });

  routes.post('/api/vidu-video/tasks', async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      mode: z.enum(VIDU_MODE_IDS),
      payload: taskPayload,
      client_request_id: field.key,
    });
    // Planned before the transaction, so a refused request neither starts a job nor costs points.
    const plan = await planTask(db, owner, body.mode, body.payload);
    const job = await db.transaction(async (rows) => {
      const started = await start(c, rows, plan, body.client_request_id);
      // A task has the id of its first attempt, so that a repeated request finds it.
      await rows.query(
        'insert into vidu_tasks (id, user_id, job_id) values ($1, $2, $1) on conflict do nothing',
        [started.id, owner.profileId],
      );
      return started;
    });
    return reply(c, job.id, job);
  });

  routes.post('/api/vidu-video/tasks/:id/retry', async (c) => {
    const { id, job } = await ownTask(c);
    // A running task can't be retried, nor can one that succeeded.
    if (job.status !== 'failed' && job.status !== 'cancelled') throw new HttpError(409, '该任务无法重试');
    const attempt = await db.transaction(async (rows) => {
      // The request id is built from the failed attempt, so pressing retry twice on it names the
      // same request. If the new attempt fails too, its own id gives the next retry a fresh one.
      // The input is reused as planned, without checking the assets again.
      const started = await start(c, rows, { ...job.input, shouldFail: false }, `retry:${job.id}`);
      await rows.query('update vidu_tasks set job_id = $2 where id = $1', [id, started.id]);
      return started;
    });
    // Answers with the id of the task, since the app knows it by that and not by the new job's id.
    return reply(c, id, attempt);
  });

  routes.post('/api/vidu-video/tasks/:id/cancel', async (c) => {
    const { id, job } = await ownTask(c);
    // The app's list is up to one polling interval old, so a task that has just left the queue may still be
    // cancelled.
    if (job.status !== 'running') throw new HttpError(409, '任务已结束');
    return reply(c, id, (await jobs.cancel(c, job.id)) as Attempt);
  });
};
