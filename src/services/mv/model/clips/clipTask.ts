import type { JsonRecord } from '@/lib/values';

export type MvClipTaskStatus =
  'queued' | 'submitting' | 'submitted' | 'processing' | 'succeeded' | 'failed' | 'cancelled';

const ACTIVE_VIDEO_TASK_STATUSES: ReadonlySet<MvClipTaskStatus> = new Set([
  'queued',
  'submitting',
  'submitted',
  'processing',
] as const);

/** A task of the video generation service, used as the service sends it. Lists come newest first. */
export interface MvClipTask extends JsonRecord {
  id: string;
  /** An export is a finished MV, made by the editor. */
  kind: 'clip' | 'export';
  status: MvClipTaskStatus;
  storyboard_id?: string | null;
  output_url?: string | null;
  duration_seconds?: number | null;
  model?: string | null;
  resolution?: string | null;
  error_message?: string | null;
  storyboard_version_id?: string | null;
  storyboard_version_number?: number | null;
  storyboard_version_snapshot?: JsonRecord | null;
  /** The original request. Older tasks contain their version only here. */
  request_payload?: JsonRecord | null;
  preview_url?: string | null;
  preview_status?: string | null;
  preview_sprite_url?: string | null;
  preview_metadata?: JsonRecord | null;
}

export const isTaskActive = (task: MvClipTask): boolean => ACTIVE_VIDEO_TASK_STATUSES.has(task.status);
