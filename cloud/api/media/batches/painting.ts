import { IMAGE_PROVIDER_EXHAUSTED } from '@/services/media/model/imageBatch';
import { HttpError, type Job, type Queries } from '../../../contract';
import type { Tint } from '../../../media/painting/tint';
import { seedOf } from '../../../media/painting/vocabulary';
import { seededRandom } from '../../../media/random';
import { imageSize } from '../../../media/ratios';
import { type FramePictures, frameUrl, imageUrl } from '../../../media/urls';

export interface ImageOrder {
  batchId: string;
  sequenceNo: number;
  prompt: string;
  title: string;
  aspect: string;
  queue: string;
  /** For a cover: the mood of its song. */
  mood?: string;
  /** Text to draw on the image. */
  lettering?: string;
  /** The colours of the reference image. */
  tint?: Tint;
  /** The URL of the reference image, if it is to be redrawn. */
  reference?: string;
  /** The URLs of reference images that appear in the new one. */
  pictures?: Pick<FramePictures, 'place' | 'leads'>;
  /** The words of the image's seed, in place of those for the prompt. */
  words?: string;
  /** The part of the seed that says what stands in front of the references. */
  shot?: string;
  /** The ratio of the reference, which a redrawn image keeps. */
  ratio?: string;
}

interface PaintedImage {
  image_url: string;
  vault_item_id: string;
  provider: string;
  provider_model: string;
}

export type ImageJob = Job<ImageOrder, PaintedImage>;

const FIRST_IMAGE_SECONDS = 3;
const SECONDS_BETWEEN_IMAGES = 1.5;
const UNSAVED_LIFETIME_MS = 24 * 60 * 60 * 1000;

/**
 * The seconds after which each image of a batch is finished: evenly spaced, in an order that depends on the
 * batch.
 */
export function paintingSeconds(batchId: string, count: number): number[] {
  const lots = Array.from({ length: count }, seededRandom(batchId));
  return lots.map(
    (lot) => FIRST_IMAGE_SECONDS + lots.filter((other) => other < lot).length * SECONDS_BETWEEN_IMAGES,
  );
}

function urlOf({ id, input }: Job<ImageOrder>): string {
  const {
    prompt,
    aspect,
    mood = '',
    lettering,
    tint,
    reference,
    pictures,
    words,
    shot,
    ratio = aspect,
  } = input;
  const scene =
    words === undefined ? seedOf([prompt, mood].join(' '), id, tint) : [words, id].filter(Boolean).join('-');
  const seed = shot ? `${scene}--${shot}` : scene;
  return pictures
    ? frameUrl(seed, ratio, { ...pictures, title: lettering })
    : imageUrl(seed, ratio, lettering, reference);
}

/**
 * Puts the image into the vault as a temporary item. Markers in the prompt simulate a provider's failures.
 */
export async function paintImage(rows: Queries, job: Job<ImageOrder>): Promise<PaintedImage> {
  const { prompt, title, aspect, queue, sequenceNo, ratio = aspect } = job.input;
  const isEverySecond = sequenceNo % 2 === 0;
  if (prompt.includes('#exhausted')) throw new HttpError(503, IMAGE_PROVIDER_EXHAUSTED);
  if (prompt.includes('#fail') || (prompt.includes('#partial') && isEverySecond)) {
    throw new HttpError(502, '图片生成失败');
  }

  const url = urlOf(job);
  const metadata = { prompt, aspect_ratio: aspect, image_model: queue, ...imageSize(ratio) };
  await rows.query(
    `insert into generated_images (id, user_id, title, image_url, metadata, created_at, expires_at)
      values ($1, $2, $3, $4, $5, $6, $7)`,
    [
      job.id,
      job.user_id,
      title,
      url,
      JSON.stringify(metadata),
      job.due_at,
      new Date(job.due_at.getTime() + UNSAVED_LIFETIME_MS),
    ],
  );
  const provider = prompt.includes('#fallback') && isEverySecond ? 'local-fallback' : 'local';
  return { image_url: url, vault_item_id: job.id, provider, provider_model: queue };
}

function batchStatus(images: ImageJob[], succeeded: number): string {
  if (images.some((image) => image.status === 'running')) return 'running';
  if (succeeded === 0) return 'failed';
  return succeeded < images.length ? 'partial' : 'completed';
}

export function batchReply(images: ImageJob[]) {
  const succeeded = images.filter((image) => image.status === 'succeeded').length;
  return {
    status: batchStatus(images, succeeded),
    requested_count: images.length,
    succeeded_count: succeeded,
    tasks: images.map(({ status, input, result, error }) => ({
      status,
      sequence_no: input.sequenceNo,
      ...result,
      ...(error && {
        error_code: error === IMAGE_PROVIDER_EXHAUSTED ? error : 'IMAGE_GENERATION_FAILED',
        error_message: error,
      }),
    })),
  };
}
