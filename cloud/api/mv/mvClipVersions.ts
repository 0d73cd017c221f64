/*
 * Switches a storyboard between its generated versions and deletes versions. Versions aren't
 * stored as such but grouped from the branch's video tasks. Both routes load the branch, find the
 * version and change it within one transaction. They end in the same selection step, which marks
 * the tasks, adapts the timeline and its transitions, stores them in the draft and returns them to
 * the page. A deletion removes the tasks first, so the selection is made among what is left.
 */
import { withVideo } from '../../../src/pages/MvEditor/model/placement';
import { isTaskActive } from '../../../src/services/mv/model/clips/clipTask';
import {
  defaultStoryboardVersionId,
  groupStoryboardVersions,
  type MvStoryboardVersion,
} from '../../../src/services/mv/model/clips/versions';
import { normalizeClipTransitions } from '../../../src/services/mv/model/timeline/transitions';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import { branchIds, type OwnBranch, ownBranch } from '../../records/mv/branchRequests';
import { updateDraft } from '../../records/mv/drafts';
import { storyboardOf } from '../../records/mv/storyboards';
import { selectedVersionIdsOf, videoTasksOf } from '../../records/mv/videoTasks';
import { requireProfile } from '../../requests';

const STORYBOARD = '/api/mv-video-generation/mv/storyboards/:id';

/**
 * A storyboard without tasks and an unknown version id both end in a 404. The other versions are
 * returned as well, for a deletion to choose a successor from.
 */
async function findVersion(
  rows: Queries,
  { ref }: OwnBranch,
  storyboardId: string,
  versionId: string,
  now: number,
) {
  const versions =
    groupStoryboardVersions(await videoTasksOf(rows, ref.branchId, now)).get(storyboardId) ?? [];
  const version = versions.find(({ id }) => id === versionId);
  if (!version) throw new HttpError(404, '分镜版本不存在');
  return { version, others: versions.filter((other) => other !== version) };
}

/**
 * Selects the version, and shows its video in the storyboard's clips on the timeline. If it has none yet, they are
 * taken off.
 */
async function select(
  rows: Queries,
  { ref, draft }: OwnBranch,
  { id, storyboardId, tasks, succeededTask }: MvStoryboardVersion,
) {
  // One statement marks this version's tasks and unmarks those of the storyboard's other versions,
  // so two versions are never selected together.
  await rows.query(
    'update mv_video_tasks set selected = (storyboard_version_id = $3) where branch_id = $1 and storyboard_id = $2',
    [ref.branchId, storyboardId, id],
  );
  const placed = draft.videoGeneration?.timeline ?? [];
  // Clips of other storyboards, and clips that already show a task of this version, stay
  // untouched. With clips of storyboards A, B, A and a version of A without a video, only B
  // remains.
  const timeline = placed.flatMap((clip) => {
    if (clip.storyboard_id !== storyboardId || tasks.some((task) => task.id === clip.task_id)) return clip;
    return succeededTask ? withVideo(clip, succeededTask) : [];
  });
  // Clips may have been taken off, so the transitions are fitted to the new timeline, not to the
  // old one.
  const transitions = normalizeClipTransitions(draft.videoGeneration?.transitions, timeline);
  // Read after the update above, so it includes the new choice.
  const selectedVersionIds = await selectedVersionIdsOf(rows, ref.branchId);
  await updateDraft(rows, ref, {
    videoGeneration: { ...draft.videoGeneration, timeline, transitions, selectedVersionIds },
  });
  // The reset flag compares counts: three clips before and one after give true.
  return {
    ok: true,
    timeline,
    transitions,
    subtitles: draft.videoGeneration?.subtitles ?? [],
    selected_version_ids: selectedVersionIds,
    reset: timeline.length < placed.length,
    storyboard_sequence: storyboardOf(draft, storyboardId).sequence,
  };
}

/** A video that was published meanwhile stays in the vault. */
async function remove(rows: Queries, { tasks }: MvStoryboardVersion): Promise<void> {
  await rows.query('delete from mv_video_tasks where id = any ($1)', [tasks.map(({ id }) => id)]);
  // Tasks without a vault item add nothing to the list, and an empty list deletes nothing.
  await rows.query(
    `delete from mv_vault_items item where id = any ($1)
      and not exists (select from profile_works where source_vault_item_id = item.id::text)`,
    [tasks.flatMap((task) => task.vault_item_id ?? [])],
  );
}

export const mvClipVersions: RouteModule = (routes, { db }) => {
  routes.put(`${STORYBOARD}/selected-version`, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, { ...branchIds, version_id: field.key });
    const change = await db.transaction(async (rows) => {
      const branch = await ownBranch(rows, owner, body.project_id, body.branch_id);
      const { version } = await findVersion(rows, branch, c.req.param('id'), body.version_id, c.get('now'));
      // Choosing by hand needs a finished video. After a deletion, a version without one may still
      // be selected, if no other is left.
      if (!version.succeededTask) throw new HttpError(409, '该版本还没有生成完成的视频');
      return select(rows, branch, version);
    });
    return c.json(change);
  });

  routes.delete(`${STORYBOARD}/versions/:versionId`, async (c) => {
    const owner = requireProfile(c);
    const ids = readQuery(c, branchIds);
    const { id: storyboardId, versionId } = c.req.param();
    const change = await db.transaction(async (rows) => {
      const branch = await ownBranch(rows, owner, ids.project_id, ids.branch_id);
      const { version, others } = await findVersion(rows, branch, storyboardId, versionId, c.get('now'));
      if (!others[0]) throw new HttpError(409, '分镜的唯一版本不可删除');
      if (version.tasks.some(isTaskActive)) throw new HttpError(409, '正在生成的版本不可删除');
      // Has to be read before the removal, which may delete the very tasks that hold the
      // selection.
      const selection = await selectedVersionIdsOf(rows, branch.ref.branchId);
      const selectedId = selection[storyboardId] ?? defaultStoryboardVersionId(storyboardId);
      await remove(rows, version);
      // The current choice stays unless it is the one deleted. Otherwise the first version with a
      // video follows, and failing that the first one left. With A selected, B without a video and
      // C with one, deleting A selects C.
      const kept = others.find(({ id }) => id === selectedId) ?? others.find((other) => other.succeededTask);
      return select(rows, branch, kept ?? others[0]);
    });
    return c.json(change);
  });
};
