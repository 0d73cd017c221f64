import type { JsonRecord } from '@/lib/values';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import type { MvTimelineClip } from '@/services/mv/model/timeline/timeline';

/** An untrimmed clip on the upper track, with the ids of its task and storyboard derived from its own. */
export const clip = (
  id: string,
  start: number,
  seconds: number,
  fields: Partial<MvTimelineClip> = {},
): MvTimelineClip => ({
  clip_id: id,
  task_id: `task-${id}`,
  storyboard_id: id,
  start,
  track: 0,
  trim_in: 0,
  trim_out: seconds,
  playback_rate: 1,
  ...fields,
});

/** The finished first version of a storyboard. */
export const clipTask = (storyboardId: string, fields: Partial<MvClipTask> = {}): MvClipTask => ({
  id: `task-${storyboardId}`,
  kind: 'clip',
  status: 'succeeded',
  storyboard_id: storyboardId,
  output_url: `/${storyboardId}.webm`,
  duration_seconds: 5,
  ...fields,
});

export const fade = (from: string, to: string, duration = 1) => ({
  id: `${from}-${to}`,
  from_clip_id: from,
  to_clip_id: to,
  type: 'fade' as const,
  duration,
});

/** A branch with a song of 30 s and the storyboards a, b and c of 5 s each. */
export const editorBranch = (videoGeneration: JsonRecord = {}) => ({
  id: 'branch',
  workflowDraft: {
    songDurationMs: 30_000,
    songLyrics: '[00:02]one\n[00:08]two',
    storyboards: ['a', 'b', 'c'].map((id, index) => ({
      id,
      sequence: index + 1,
      start_second: index * 5,
      end_second: index * 5 + 5,
    })),
    videoGeneration,
  },
});
