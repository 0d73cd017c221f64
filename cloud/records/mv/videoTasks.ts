import type { MvClipTask } from '../../../src/services/mv/model/clips/clipTask';
import type { Job, Queries } from '../../contract';
import { progressOf } from '../../jobs';

export interface VideoTaskRow {
  id: string;
  branch_id: string;
  job_id: string;
  kind: MvClipTask['kind'];
  storyboard_id: string | null;
  storyboard_version_id: string | null;
  selected: boolean;
  details: Record<string, unknown>;
}

export type NewVideoTask = Pick<VideoTaskRow, 'branch_id' | 'kind' | 'details'> &
  Partial<Pick<VideoTaskRow, 'storyboard_id' | 'storyboard_version_id'>>;

/** The status that a running task reports until each share of its duration has passed. */
const PHASES = [
  { until: 0.15, status: 'queued' },
  { until: 0.3, status: 'submitted' },
] as const;

/**
 * Adds a job to the tasks of a branch, only once. When the job has succeeded, its result is merged into the
 * task.
 */
export async function addVideoTask(rows: Queries, job: Job, task: NewVideoTask): Promise<void> {
  await rows.query(
    `insert into mv_video_tasks (user_id, job_id, branch_id, kind, storyboard_id, storyboard_version_id, details)
      values ($1, $2, $3, $4, $5, $6, $7) on conflict (job_id) do nothing`,
    [
      job.user_id,
      job.id,
      task.branch_id,
      task.kind,
      task.storyboard_id ?? null,
      task.storyboard_version_id ?? null,
      JSON.stringify(task.details),
    ],
  );
}

function statusOf(job: Job, now: number): MvClipTask['status'] {
  if (job.status !== 'running') return job.status;
  return PHASES.find(({ until }) => progressOf(job, now) < until)?.status ?? 'processing';
}

/** The tasks in the app's format, newest first. */
export async function videoTasksOf(rows: Queries, branchId: string, now: number): Promise<MvClipTask[]> {
  const found = await rows.query<Job<unknown, object> & { task: VideoTaskRow }>(
    `select jobs.*, to_jsonb(task) as task from mv_video_tasks task join jobs on jobs.id = task.job_id
      where task.branch_id = $1 order by task.ordinal desc`,
    [branchId],
  );
  return found.map(({ task, ...job }) => ({
    ...task.details,
    ...job.result,
    id: task.id,
    kind: task.kind,
    storyboard_id: task.storyboard_id,
    storyboard_version_id: task.storyboard_version_id,
    status: statusOf(job, now),
    error_message: job.error,
    created_at: job.started_at,
    completed_at: job.status === 'succeeded' ? job.due_at : null,
  }));
}

export async function selectedVersionIdsOf(rows: Queries, branchId: string): Promise<Record<string, string>> {
  const selected = await rows.query<VideoTaskRow>(
    'select storyboard_id, storyboard_version_id from mv_video_tasks where branch_id = $1 and selected',
    [branchId],
  );
  return Object.fromEntries(selected.map((task) => [task.storyboard_id, task.storyboard_version_id]));
}
