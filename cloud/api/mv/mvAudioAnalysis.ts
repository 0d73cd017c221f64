/*
 * Runs the song analysis of an MV project as a background job and reports on it. The POST route
 * checks that the project and song belong together, measures the audio and starts the job with all
 * it needs as input. When the job finishes, it reads the draft again, works out the structure and
 * the plans, and stores both in one update. Both routes describe the job through the same task
 * shape, so the page can poll with what it got first.
 */
import { HttpError, type Job, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { progressOf } from '../../jobs';
import { tuneBpm } from '../../media/tunes/style';
import { parseLrc } from '../../records/lyricTiming';
import { readDraft, updateDraft } from '../../records/mv/drafts';
import { ownProject } from '../../records/mv/projects';
import { measureSong, type SongAudio } from '../../records/songAudio';
import { requireProfile } from '../../requests';
import { planMusic } from './songAnalysis/plans';
import { analyzeStructure, type SongStructure } from './songAnalysis/structure';

const KIND = 'mv-audio-analysis';
const TASKS = '/api/mv-video/audio-analysis/tasks';
const ANALYSIS_SECONDS = 4;
/** The share of its duration for which a task is reported as queued. */
const QUEUED_SHARE = 0.1;

interface AnalysisInput {
  projectId: string;
  songId: string;
  audio: SongAudio;
  /**
   * Is 0 when neither the song's metadata nor its tune gives a tempo.
   */
  knownBpm: number;
}

export const mvAudioAnalysis: RouteModule = (routes, { db, jobs }) => {
  const startAnalysis = jobs.kind<AnalysisInput, SongStructure>(KIND, {
    seconds: ANALYSIS_SECONDS,
    async finish(rows, { input: { projectId, songId, audio, knownBpm } }) {
      const { song, songLyrics, musicMode } = await readDraft(rows, { projectId });
      // The song may be replaced while the job runs, and its successor must not get this analysis.
      if (song?.id !== songId) throw new HttpError(409, '项目已更换歌曲');
      const audioAnalysis = analyzeStructure(audio, knownBpm);
      const plans = planMusic(audioAnalysis, parseLrc(songLyrics, audio.durationMs), musicMode);
      // Clears the stored task in the same update that adds its result.
      await updateDraft(
        rows,
        { projectId },
        { productionPlanContract: 'split-v1', audioAnalysisTask: null, audioAnalysis, ...plans },
      );
      return audioAnalysis;
    },
  });

  routes.post(TASKS, async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      project_id: field.key,
      song_id: field.key,
      client_request_id: field.key.nullish(),
    });
    const { id: projectId } = await ownProject(db, owner, body.project_id);
    const { song, songDurationMs } = await readDraft(db, { projectId });
    if (song?.id !== body.song_id) throw new HttpError(409, '项目中没有这首歌曲');

    const audio = await measureSong(routes, song.audioUrl, c.get('origin'), songDurationMs);
    // A missing or non-numeric bpm becomes NaN, which falls through to the tune's tempo just as 0
    // does.
    const input = {
      projectId,
      songId: song.id,
      audio,
      knownBpm: Number(song.metadata.bpm) || (tuneBpm(song.audioUrl) ?? 0),
    };
    const job = await startAnalysis(c, input, { requestId: body.client_request_id });
    const task = taskOf(job, c.get('now'));
    // The page saves nothing while it waits, so the task is stored here, for when the project is reopened.
    if (job.status === 'running') {
      // A job that has already ended is left out, or the draft would show a task that is no longer
      // running.
      await db.transaction((rows) => updateDraft(rows, { projectId }, { audioAnalysisTask: task }));
    }
    return c.json({ ok: true, ...task });
  });

  routes.get(`${TASKS}/:id`, async (c) => {
    const job = await jobs.find(c, c.req.param('id'));
    // The cast below relies on this check, since the id could belong to a job of another kind.
    if (job.kind !== KIND) throw new HttpError(404, '任务不存在');
    return c.json({
      ok: true,
      ...taskOf(job as Job<AnalysisInput>, c.get('now')),
      audio_analysis: job.result,
    });
  });
};

function taskOf(job: Job<AnalysisInput>, now: number) {
  // Progress is a share: 0.05 is reported as queued with 5, while 0.1 gives the job's own status
  // with 10.
  const progress = progressOf(job, now);
  return {
    task_id: job.id,
    song_id: job.input.songId,
    status: progress < QUEUED_SHARE ? 'queued' : job.status,
    progress: Math.round(progress * 100),
    error_code: job.error ? 'AUDIO_ANALYSIS_FAILED' : '',
    error_message: job.error ?? '',
  };
}
