import { asList, asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';
import type { ImageQueue } from './imageQueues';

/** The providers behind the chosen queue cannot take the request; another queue may. */
export const IMAGE_PROVIDER_EXHAUSTED = 'IMAGE_PROVIDER_EXHAUSTED';

/** A reference image of the order is no longer in the vault. */
export const REFERENCE_MISSING = 'reference_missing';

/** What the request wants to be removed isn't in the reference image, or can't be told from the rest. */
export const REMOVAL_IMPOSSIBLE = 'REMOVAL_IMPOSSIBLE';

export const MAX_IMAGES_PER_BATCH = 6;
export const MAX_REFERENCE_IMAGES = 5;

export const AUTO_ASPECT_RATIO = 'auto';
export const DEVELOP_ASPECT_RATIOS = [
  AUTO_ASPECT_RATIO,
  '1:1',
  '3:4',
  '2:3',
  '9:16',
  '4:3',
  '3:2',
  '16:9',
  '21:9',
] as const;
export type ImageAspect = (typeof DEVELOP_ASPECT_RATIOS)[number];

/** Width over height; "auto" is laid out as a square. */
export function aspectValue(aspect: ImageAspect): number {
  const [width, height] = aspect.split(':').map(Number);
  return width && height ? width / height : 1;
}

export type SubjectReference =
  { image_base64: string } | { source_type: 'generated' | 'uploaded'; image_id: string };

export interface ImageBatchRequest {
  prompt: string;
  aspect_ratio: ImageAspect;
  n: number;
  image_model: ImageQueue;
  subject_references?: SubjectReference[] | null;
  /** This and the following fields describe what the server composes a cover from. */
  role_id?: string;
  lyrics?: string;
  song_title?: string;
  show_song_title?: boolean;
  song_genre?: string;
  song_moods?: string[];
}

export interface ImageTaskEntry {
  status: string;
  image_url: string;
  vault_item_id: string;
  /** The image's place in the batch, from 1; 0 when the server names none. */
  sequence_no: number;
  provider: string;
  provider_model: string;
  error_code: string;
  error_message: string;
}

export interface ImageBatchStatus {
  batch_id: string;
  status: string;
  requested_count: number | null;
  succeeded_count: number;
  tasks: ImageTaskEntry[];
}

const normalizeTask = (task: JsonRecord): ImageTaskEntry => ({
  status: asText(task.status),
  image_url: asText(task.image_url),
  vault_item_id: String(task.vault_item_id ?? ''),
  sequence_no: finiteNumber(task.sequence_no) ?? 0,
  provider: asText(task.provider),
  provider_model: asText(task.provider_model),
  error_code: asText(task.error_code),
  error_message: asText(task.error_message),
});

export const normalizeImageBatch = (reply: JsonRecord): ImageBatchStatus => ({
  batch_id: String(reply.batch_id ?? ''),
  status: asText(reply.status),
  requested_count: finiteNumber(reply.requested_count),
  succeeded_count: finiteNumber(reply.succeeded_count) ?? 0,
  tasks: asList(reply.tasks).map(asRecord).map(normalizeTask),
});

const TERMINAL_STATUSES = ['completed', 'partial', 'failed', 'cancelled'];

export const hasBatchEnded = ({ status }: ImageBatchStatus): boolean => TERMINAL_STATUSES.includes(status);

export function summarizeImageBatch({ batch_id, requested_count, tasks }: ImageBatchStatus) {
  const images = tasks.filter((task) => task.status === 'succeeded' && task.image_url);
  const providers = new Set(images.map((image) => image.provider).filter(Boolean));
  const missing = Math.max(0, (requested_count ?? 0) - images.length);
  const firstFailure = tasks.find((task) => task.error_code || task.error_message);
  const isExhausted = tasks.some((task) => task.error_code === IMAGE_PROVIDER_EXHAUSTED);

  function message(): string {
    if (images.length === 0) return firstFailure?.error_message || '图像生成暂时不可用，请稍后再试';
    return missing > 0 ? `成功生成 ${images.length}/${requested_count} 张图片` : '';
  }

  return {
    ok: images.length > 0,
    batch_id,
    image_urls: images.map((image) => image.image_url),
    vault_item_ids: images.map((image) => image.vault_item_id),
    sequence_nos: images.map((image) => image.sequence_no),
    model: images[0]?.provider_model ?? '',
    provider: images[0]?.provider ?? '',
    /** True if the server had to switch to another provider. */
    degraded: providers.size > 1,
    partial: missing > 0,
    success_count: images.length,
    failed_count: missing,
    requested_count: requested_count ?? tasks.length,
    error_code: isExhausted ? IMAGE_PROVIDER_EXHAUSTED : (firstFailure?.error_code ?? ''),
    message: message(),
  };
}

export type ImageBatchSummary = ReturnType<typeof summarizeImageBatch>;
