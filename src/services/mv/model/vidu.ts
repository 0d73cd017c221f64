/*
 * Describes the modes, capabilities, tasks and assets of Vidu video generation, with small checks
 * on them. The constant lists serve both as runtime values and as the source of the union types. A
 * task counts as running by its status alone. `isBeingMade` lays the new payload over a running
 * task's settings and looks whether they stay unchanged, so settings that the payload doesn't
 * mention don't prevent a match: `{ a: 1 }` matches a task with `{ a: 1, b: 2 }`.
 */
import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import type { JsonRecord } from '@/lib/values';

export const VIDU_GROUPS = ['generate', 'solution', 'special', 'process', 'assist'] as const;
export type ViduGroup = (typeof VIDU_GROUPS)[number];

/**
 * An id added here extends `ViduModeId` and is accepted by `isViduModeId` at the same time.
 */
export const VIDU_MODE_IDS = [
  'text_to_video',
  'image_to_video',
  'start_end_to_video',
  'reference_to_video',
  'multi_frame',
  'scene_template',
  'template_story',
  'one_click_mv',
  'one_click_general',
  'one_click_ad',
  'trending_replicate',
  'motion_sync',
  'digital_human',
  'video_extension',
  'lip_sync',
  'upscale',
  'video_replacement',
  'prompt_recommendation',
] as const;
export type ViduModeId = (typeof VIDU_MODE_IDS)[number];

/** The server may offer modes that this version doesn't know. */
export const isViduModeId = (id: string): id is ViduModeId => VIDU_MODE_IDS.includes(id as ViduModeId);

export interface ViduMode {
  /**
   * A plain string, since the server may send ids outside `VIDU_MODE_IDS`; narrow it with
   * `isViduModeId`.
   */
  id: string;
  group: ViduGroup;
  models: string[];
  result_kind: 'video' | 'prompt';
}

export interface ViduCapabilities {
  configured: boolean;
  max_concurrency: number;
  modes: ViduMode[];
  q3_models: { id: string; label: string; available: boolean }[];
  aspect_ratios: readonly string[];
  queue_pricing: object;
}

export const VIDU_ASPECT_RATIOS = ['16:9', '9:16', '3:4', '4:3', '1:1'];

/** Used until the server has answered, and if it doesn't. */
export const DEFAULT_VIDU_CAPABILITIES: ViduCapabilities = {
  configured: false,
  max_concurrency: 0,
  modes: [],
  q3_models: [],
  aspect_ratios: [],
  queue_pricing: {},
};

/**
 * Also part of the type of `ViduTask.status`, so a status added here becomes permitted and counts
 * as running.
 */
const RUNNING_STATUSES = ['queued', 'submitting', 'submitted', 'processing'] as const;

export interface ViduTask {
  id: string;
  mode: string;
  model?: string;
  /**
   * The last three are final states, for which `isRunningTask` returns false.
   */
  status: (typeof RUNNING_STATUSES)[number] | 'succeeded' | 'failed' | 'cancelled';
  output_url?: string;
  result?: { prompts?: { type?: string; content?: string; prompt?: string }[] };
  error_message?: string | null;
  /** The payload of its order. */
  settings?: { title?: string; premium_mv_mode?: string; [name: string]: unknown };
  created_at?: string;
}

export const isRunningTask = (task: ViduTask): boolean =>
  RUNNING_STATUSES.some((status) => status === task.status);

/** Whether a task of this mode, ordered with equal settings, is running. */
export const isBeingMade = (tasks: readonly ViduTask[], mode: string, payload: JsonRecord): boolean =>
  tasks.some(
    ({ settings = {}, ...task }) =>
      task.mode === mode &&
      isRunningTask(task) &&
      reuseUnchanged(settings, { ...settings, ...payload }) === settings,
  );

export type ViduMediaType = 'image' | 'video' | 'audio';

export interface ViduAsset {
  key: string;
  name: string;
  preview_url?: string;
}

/**
 * Keeps order and duplicates.
 */
export const assetKeys = (assets: readonly ViduAsset[]): string[] => assets.map(({ key }) => key);
