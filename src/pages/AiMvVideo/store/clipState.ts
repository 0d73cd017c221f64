import { DEFAULT_VIDEO_MODEL } from '@/services/mv/model/clips/clipRequest';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import type { MvVideoModel } from '@/services/mv/model/clips/videoModel';

/** Starts afresh with every branch. */
export const NO_CLIP_TASKS = {
  clipTasks: [] as MvClipTask[],
  clipsLoading: false,
  /** A generation or a deletion is on its way. */
  clipsSubmitting: false,
  retryingTaskIds: [] as string[],
};

/** What the page knows of the video generation service. The models stay until another branch's have arrived. */
export const INITIAL_CLIP_STATE = {
  ...NO_CLIP_TASKS,
  videoModels: [] as MvVideoModel[],
  defaultVideoModel: DEFAULT_VIDEO_MODEL,
  videoServiceConfigured: true,
  clipError: '',
};

export type ClipState = typeof INITIAL_CLIP_STATE;
