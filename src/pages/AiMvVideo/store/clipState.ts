import { DEFAULT_VIDEO_MODEL } from '@/services/mv/model/clips/clipRequest';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import type { MvVideoModel } from '@/services/mv/model/clips/videoModel';

/** Reset whenever another branch is opened. */
export const NO_CLIP_TASKS = {
  clipTasks: [] as MvClipTask[],
  clipsLoading: false,
  /** A generation or a deletion is being sent. */
  clipsSubmitting: false,
  retryingTaskIds: [] as string[],
};

/**
 * The video generation service as the page knows it. The models stay until those of the next branch have
 * arrived.
 */
export const INITIAL_CLIP_STATE = {
  ...NO_CLIP_TASKS,
  videoModels: [] as MvVideoModel[],
  defaultVideoModel: DEFAULT_VIDEO_MODEL,
  videoServiceConfigured: true,
  clipError: '',
};

export type ClipState = typeof INITIAL_CLIP_STATE;
