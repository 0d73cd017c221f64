/*
 * Saves the editor's timeline and exports it as a finished MV. A save replaces the timeline,
 * transitions and subtitles in the draft, provided that the page last saw the draft now stored. An
 * export takes these from the request instead, checks them against the branch's finished clips,
 * and packs them with the cuts and the song into a job. When the job finishes, it makes the film
 * from that input alone, puts it into the vault and marks the branch as completed, so later edits
 * don't affect a running export.
 */
import { z } from 'zod';
import { isTaskActive } from '../../../src/services/mv/model/clips/clipTask';
import { normalizeSubtitles } from '../../../src/services/mv/model/timeline/subtitles';
import { normalizeClipTimeline } from '../../../src/services/mv/model/timeline/timeline';
import { normalizeClipTransitions } from '../../../src/services/mv/model/timeline/transitions';
import { HttpError, type JobKind, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { cutsOfClip } from '../../media/clips/cuts';
import type { Montage } from '../../media/clips/montage';
import { clipPosterUrl } from '../../media/urls';
import { addFilm } from '../../records/films';
import { branchIds, ownBranch } from '../../records/mv/branchRequests';
import { updateDraft } from '../../records/mv/drafts';
import { replacedDraftAt, requireReplacedDraft } from '../../records/mv/pageSaves';
import { updateBranch } from '../../records/mv/projects';
import { addVideoTask, videoTasksOf } from '../../records/mv/videoTasks';
import { requireGridUnits } from '../../records/points';
import { addVaultMv, MV_GRID_UNITS } from '../../records/vaultMvs';
import { requireProfile } from '../../requests';

const BASE = '/api/mv-video-generation/mv';
const EXPORT_JOB = 'mv-export';
const MAX_ENTRIES = 1000;
const MAX_MEGABYTES = 5;
const MAX_EXPORT_SECONDS = 600;

/**
 * Checks little more than the number of entries; their content is left to the normalizers.
 */
const entries = z.array(field.object).max(MAX_ENTRIES);
const montageFields = { ...branchIds, timeline: entries, transitions: entries, subtitles: entries };

/**
 * Everything the job needs, fixed when the export starts.
 */
interface ExportInput {
  branchId: string;
  title: string;
  songTitle: string;
  montage: Montage;
}

/**
 * From the second one on, exports of the same title are numbered. Deleting one doesn't free its number, which comes
 * first because lists cut off long titles.
 */
async function numberedTitle(rows: Queries, profileId: string, title: string): Promise<string> {
  // Matches the exact title across all the user's projects. The rows have no columns, as only
  // their number matters: with two earlier exports of MV, the third becomes "3 · MV".
  const exported = await rows.query(
    "select from jobs where user_id = $1 and kind = $2 and status = 'succeeded' and input ->> 'title' = $3",
    [profileId, EXPORT_JOB, title],
  );
  // The current job is among them.
  return exported.length > 1 ? `${exported.length} · ${title}` : title;
}

/** The exported MV is what the editor's stage shows, with the song. */
const renderExport: JobKind<ExportInput, object> = {
  seconds: 10,
  async finish(rows, { id, user_id, due_at, input: { branchId, title, songTitle, montage } }) {
    const { ratio, seconds, timeline, cuts } = montage;
    const videoUrl = await addFilm(rows, user_id, montage);
    // The poster comes from the first clip. The export route refuses an empty timeline and makes
    // cuts for every task on it, so both lookups find something.
    const posterUrl = clipPosterUrl(id, ratio, cuts[timeline[0]!.task_id]);
    const metadata = {
      mv_module: 'mv_video',
      aspect_ratio: ratio,
      duration_seconds: seconds,
      source_audio_title: songTitle,
      project_title: title,
    };
    // Only the vault item's title is numbered; the metadata keeps the title as entered.
    const mv = {
      category: 'mv_works' as const,
      title: await numberedTitle(rows, user_id, title),
      videoUrl,
      posterUrl,
      metadata,
    };
    const item = await addVaultMv(rows, user_id, mv, due_at.getTime());
    await updateBranch(rows, branchId, { status: 'completed' });
    return { output_url: videoUrl, vault_item_id: item.id };
  },
};

export const mvEditor: RouteModule = (routes, { db, jobs }) => {
  const startExport = jobs.kind(EXPORT_JOB, renderExport);

  routes.patch(`${BASE}/timeline`, async (c) => {
    const owner = requireProfile(c);
    const fields = { ...montageFields, replaced_draft_at: replacedDraftAt };
    const body = await readBody(c, fields, MAX_MEGABYTES);
    // The same time goes into the draft and back to the page, which has to name it in its next
    // save or export.
    const updatedAt = new Date(c.get('now')).toISOString();
    const timeline = normalizeClipTimeline(body.timeline);
    // Fitted to the normalized timeline, which may differ from the one sent.
    const transitions = normalizeClipTransitions(body.transitions, timeline);
    await db.transaction(async (rows) => {
      const { ref, draft } = await ownBranch(rows, owner, body.project_id, body.branch_id);
      // Checked in the transaction that writes, before anything is replaced, so a page with an old
      // copy can't overwrite newer work.
      requireReplacedDraft(draft, body.replaced_draft_at);
      // The spread keeps the other fields, such as the selected versions. Subtitles are stored as
      // sent and normalized only for an export.
      const videoGeneration = { ...draft.videoGeneration, timeline, transitions, subtitles: body.subtitles };
      await updateDraft(rows, ref, { videoGeneration, updatedAt });
    });
    return c.json({ ok: true, updated_at: updatedAt });
  });

  routes.post(`${BASE}/export`, async (c) => {
    const owner = requireProfile(c);
    const now = c.get('now');
    const exportFields = {
      ...montageFields,
      title: field.requiredText('标题', 200),
      duration_seconds: z.int().min(1).max(MAX_EXPORT_SECONDS),
      aspect_ratio: z.enum(['16:9', '9:16']),
      audio_enabled: z.boolean().default(false),
      client_request_id: field.key,
      replaced_draft_at: replacedDraftAt,
    };
    const body = await readBody(c, exportFields, MAX_MEGABYTES);
    const { ref, draft } = await ownBranch(db, owner, body.project_id, body.branch_id);
    const tasks = await videoTasksOf(db, ref.branchId, now);
    // Comes before the other checks: a repeat must succeed even if its own export is still running
    // or the draft has been saved since.
    if (tasks.some((task) => task.client_request_id === body.client_request_id)) return c.json({ ok: true });
    requireReplacedDraft(draft, body.replaced_draft_at);
    if (tasks.some((task) => task.kind === 'export' && isTaskActive(task)))
      throw new HttpError(409, 'MV正在导出');

    const finished = tasks.filter(({ kind, status }) => kind === 'clip' && status === 'succeeded');
    const timeline = normalizeClipTimeline(body.timeline);
    // The length is checked separately because every() is true for an empty list.
    if (timeline.length === 0 || !timeline.every((clip) => finished.some(({ id }) => id === clip.task_id))) {
      throw new HttpError(422, '时间线需要已生成完成的分镜视频');
    }
    // Refuses a full vault before the job starts, not after the film has been made.
    await requireGridUnits(db, owner.profileId, MV_GRID_UNITS.mv_works, now);

    const { title, duration_seconds, aspect_ratio, client_request_id } = body;
    // Goes through the tasks, not the clips, so a video used twice is listed once: three clips
    // from two tasks give two entries.
    const shown = finished.filter(({ id }) => timeline.some((clip) => clip.task_id === id));
    // Cuts are keyed by task id, as the poster lookup expects. A task without a duration of its
    // own uses that of the whole MV. The song's address is empty if audio is off or the draft has
    // no song.
    const montage = {
      ratio: aspect_ratio,
      seconds: duration_seconds,
      timeline,
      transitions: normalizeClipTransitions(body.transitions, timeline),
      subtitles: normalizeSubtitles(body.subtitles, duration_seconds),
      cuts: Object.fromEntries(
        shown.map(({ id, output_url, duration_seconds: seconds }) => [
          id,
          cutsOfClip(output_url ?? '', seconds ?? duration_seconds),
        ]),
      ),
      songUrl: (body.audio_enabled && draft.song?.audioUrl) || '',
    };
    const input = { branchId: ref.branchId, title, songTitle: draft.song?.title ?? '', montage };
    const details = { duration_seconds, client_request_id };
    // The job and its task are stored together. The request id in the task's details is what the
    // check for repeats finds later.
    await db.transaction(async (rows) => {
      const job = await startExport(c, input, { rows, requestId: client_request_id });
      await addVideoTask(rows, job, { kind: 'export', branch_id: ref.branchId, details });
    });
    return c.json({ ok: true });
  });
};
