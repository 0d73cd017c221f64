/*
 * Lists the video models and a branch's video tasks, and starts and retries the jobs that render
 * clips. A generate request first resolves the storyboards' last frames, then opens a transaction
 * in which it skips clips that have an accepted task, plans and prices the others, and starts a
 * job and adds a task for each. A retry reuses the failed job's input and the existing task. Both
 * start and charge their jobs through the same helper.
 */
import type { Context } from 'hono';
import { z } from 'zod';
import { CLIP_BATCH_SIZE, DEFAULT_VIDEO_MODEL } from '../../../src/services/mv/model/clips/clipRequest';
import { type CloudEnv, HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import { branchIds, ownBranch } from '../../records/mv/branchRequests';
import { VIDEO_MODELS } from '../../records/mv/videoModels';
import {
  addVideoTask,
  selectedVersionIdsOf,
  type VideoTaskRow,
  videoTasksOf,
} from '../../records/mv/videoTasks';
import { requirePoints, spendPoints } from '../../records/points';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { sourceUrl } from '../../records/vaultImages';
import { requireProfile } from '../../requests';
import { acceptedTaskOf, planClip, requestedClip } from './clips/planClip';
import { type ClipJobInput, renderClip } from './clips/renderClip';

const BASE = '/api/mv-video-generation';
const ACTION = 'mv.video.clip.generate';
/** The clips of one request finish one after another. */
const CLIP_STAGGER_SECONDS = 1;

export const mvClips: RouteModule = (routes, cloud) => {
  const { db, jobs } = cloud;
  const render = jobs.kind('mv-clip', renderClip);
  // Works on the caller's rows, so the job, its charge and the task are stored together or not at
  // all. The position delays the end: the third clip, at position 2, takes two seconds longer than
  // the first.
  const startClip = (
    c: Context<CloudEnv>,
    rows: Queries,
    input: ClipJobInput,
    requestId: string,
    position = 0,
  ) =>
    render(c, input, {
      rows,
      requestId,
      seconds: renderClip.seconds + position * CLIP_STAGGER_SECONDS,
      // Each clip is charged at its own price as its job starts; together they add up to the total
      // checked beforehand.
      charge: () => spendPoints(rows, requireProfile(c).profileId, ACTION, 1, c.get('now'), input.points),
    });

  routes.get(`${BASE}/models`, (c) => {
    requireProfile(c);
    return c.json({ ok: true, models: VIDEO_MODELS, default_model: DEFAULT_VIDEO_MODEL, configured: true });
  });

  routes.get(`${BASE}/mv/tasks`, async (c) => {
    const owner = requireProfile(c);
    const query = readQuery(c, branchIds);
    const { ref } = await ownBranch(db, owner, query.project_id, query.branch_id);
    return c.json({
      ok: true,
      tasks: await videoTasksOf(db, ref.branchId, c.get('now')),
      selected_version_ids: await selectedVersionIdsOf(db, ref.branchId),
    });
  });

  routes.post(`${BASE}/mv/generate`, async (c) => {
    const owner = requireProfile(c);
    const now = c.get('now');
    const body = await readBody(c, {
      ...branchIds,
      clips: z.array(requestedClip).min(1).max(CLIP_BATCH_SIZE),
      client_request_id: field.key,
    });
    const isOfRequest = (task: Record<string, unknown>) => task.client_request_id === body.client_request_id;
    const { draft } = await ownBranch(db, owner, body.project_id, body.branch_id);
    // Keeps the order of the requested clips. A clip without a storyboard or last frame is looked
    // up with an empty address.
    const lastFrames = await Promise.all(
      body.clips.map((clip) => {
        const shot = draft.storyboards.find(({ id }) => id === clip.storyboard_id);
        return sourceUrl(c, routes, cloud, shot?.last_frame_url ?? '');
      }),
    );
    const tasks = await db.transaction(async (rows) => {
      // Read again, as the branch may have changed while the frames were resolved.
      const branch = await ownBranch(rows, owner, body.project_id, body.branch_id);
      const { branchId } = branch.ref;
      const earlier = await videoTasksOf(rows, branchId, now);
      // A repeated request gets the tasks it started the first time, with no new jobs or charges.
      if (earlier.some(isOfRequest)) return earlier.filter(isOfRequest);

      const accepted = body.clips.map((clip) => acceptedTaskOf(clip, earlier));
      // Positions shift here, so the frames are found through the clip itself. If the first of
      // three clips is already accepted, the second becomes number 0 but still takes frame 1.
      const clips = body.clips.filter((_, index) => !accepted[index]);
      // All or nothing: every clip and the total price are checked before the first clip starts.
      const plans = clips.map((clip, index) =>
        planClip(clip, branch, earlier.length + index + 1, lastFrames[body.clips.indexOf(clip)]),
      );
      const total = plans.reduce((sum, { input }) => sum + input.points, 0);
      await requirePoints(rows, owner.profileId, ACTION, total, now);
      for (const [index, { input, task }] of plans.entries()) {
        // Each job needs a request id of its own: two clips of request r get r:0 and r:1.
        const job = await startClip(c, rows, input, `${body.client_request_id}:${index}`, index);
        // This id in the details is what marks the task as part of the request when it is
        // repeated.
        const details = { ...task.details, client_request_id: body.client_request_id };
        await addVideoTask(rows, job, { ...task, details, branch_id: branchId });
      }
      const started = (await videoTasksOf(rows, branchId, now)).filter(isOfRequest);
      return [...started, ...accepted.filter(Boolean)];
    });
    return c.json({ ok: true, tasks });
  });

  routes.post(`${BASE}/mv/tasks/:id/retry`, async (c) => {
    const task = await requireOwnedRow<VideoTaskRow>(
      db,
      'mv_video_tasks',
      requireProfile(c),
      c.req.param('id'),
      '任务不存在',
    );
    const failed = await jobs.find(c, task.job_id);
    // An export has a row in the same table, so the kind is checked before its job's input is
    // taken for a clip's.
    if (task.kind !== 'clip' || failed.status !== 'failed')
      throw new HttpError(409, '只能重试失败的分镜任务');
    // Turned off so that the new attempt isn't made to fail like the first.
    const input = { ...(failed.input as ClipJobInput), shouldFail: false };
    await db.transaction(async (rows) => {
      // The id comes from the failed job, so repeated clicks name the same retry, while a later
      // failure gets a new id.
      const job = await startClip(c, rows, input, `retry:${failed.id}`);
      // The task keeps its own id, so timeline clips that refer to it remain valid.
      await rows.query('update mv_video_tasks set job_id = $2 where id = $1', [task.id, job.id]);
    });
    return c.json({ ok: true });
  });
};
