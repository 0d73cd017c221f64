/*
 * Accepts orders for batches of images and reports how they are doing. An order's references are
 * read and its composition worked out first; then one transaction stores a batch job, which takes
 * the points, and a paint job for each image. The batch job has no result of its own: its status
 * is put together from the paint jobs on each request.
 */
import { z } from 'zod';
import {
  DEVELOP_ASPECT_RATIOS,
  MAX_IMAGES_PER_BATCH,
  MAX_REFERENCE_IMAGES,
} from '@/services/media/model/imageBatch';
import { IMAGE_GENERATION_QUEUES, IMAGE_PROMPT_MAX_LENGTH } from '@/services/media/model/imageQueues';
import { HttpError, type Job, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { spendPoints } from '../../records/points';
import { imageQueuePoints } from '../../records/prices';
import { requireProfile } from '../../requests';
import { composeFrom } from './batches/composition';
import { batchReply, type ImageJob, type ImageOrder, paintImage, paintingSeconds } from './batches/painting';
import { readReference, referenceField } from './batches/references';

/**
 * Selects the action under which the points are booked; the price depends on the model alone.
 */
const COVER_ROLE = 'image_creator_cover_studio';
const MAX_TITLE_LENGTH = 24;
/** Large, because reference images are part of the request. */
const MAX_MEGABYTES = 60;

/**
 * Prompt and lyrics may each be missing, but not both: the handler refuses that with 422.
 */
const submission = {
  prompt: field.text(IMAGE_PROMPT_MAX_LENGTH).default(''),
  lyrics: field.text().default(''),
  aspect_ratio: z.enum(DEVELOP_ASPECT_RATIOS),
  n: z.int().min(1).max(MAX_IMAGES_PER_BATCH),
  image_model: z.enum(IMAGE_GENERATION_QUEUES),
  subject_references: z.array(referenceField).max(MAX_REFERENCE_IMAGES).nullish(),
  role_id: field.key.optional(),
  song_title: field.text().default(''),
  show_song_title: z.boolean().default(false),
  song_genre: field.text().default(''),
  song_moods: z.array(z.string()).max(100).default([]),
  client_request_id: field.key.nullish(),
};

/** A batch is charged as a whole; each image is a job of its own, which refunds its share when it fails. */
export const imageBatches: RouteModule = (routes, cloud) => {
  const { db, jobs } = cloud;
  // Ends at once with null. It exists to hold the request id, the charge and the number of images.
  const acceptBatch = jobs.kind<{ n: number }, null>('image-batch', { seconds: 0, finish: async () => null });
  const paint = jobs.kind('image', { seconds: 0, finish: paintImage });

  routes.post('/api/role/image/tasks', async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, submission, MAX_MEGABYTES);
    const prompt = body.prompt || body.lyrics;
    if (!prompt) throw new HttpError(422, '请填写画面描述');
    // References are read before anything is charged, so one that can't be read ends the request
    // at no cost.
    const references = await Promise.all(
      (body.subject_references ?? []).map((reference) => readReference(c, routes, cloud, reference)),
    );
    // Gets the prompt itself, not the lyrics that may stand in for it. `ratio` is split off
    // because it applies just to the aspect `auto`.
    const { ratio, ...composition } = await composeFrom(body.prompt, references);

    const action = body.role_id === COVER_ROLE ? 'image.cover.generate' : 'image.develop.generate';
    const price = imageQueuePoints[body.image_model];
    // Spreading splits the text by code points, so the cut at 24 can't halve a surrogate pair.
    const title = [...(body.song_title || prompt)].slice(0, MAX_TITLE_LENGTH).join('');
    // Batch, charge and paint jobs share `rows`; if one of them fails, the points aren't spent
    // either.
    const batchId = await db.transaction(async (rows) => {
      const batch = await acceptBatch(
        c,
        { n: body.n },
        {
          rows,
          requestId: body.client_request_id,
          charge: () => spendPoints(rows, owner.profileId, action, body.n, c.get('now'), price),
        },
      );
      // Counts by the stored batch, not by the body, because a repeated request id can bring back
      // an earlier batch.
      for (const [index, seconds] of paintingSeconds(batch.id, batch.input.n).entries()) {
        const order: ImageOrder = {
          batchId: batch.id,
          sequenceNo: index + 1,
          prompt,
          title,
          aspect: body.aspect_ratio,
          queue: body.image_model,
          mood: [body.song_title, body.song_genre, ...body.song_moods].join(' '),
          lettering: body.show_song_title ? body.song_title : '',
          ...composition,
          ratio: body.aspect_ratio === 'auto' ? ratio : undefined,
        };
        // Derived from batch and index, so a repeated order arrives at the same ids and doesn't
        // paint twice.
        const requestId = `${batch.id}:${index}`;
        // Spends nothing here, since the batch has paid; it names the share to refund if this
        // image fails.
        await paint(c, order, { rows, seconds, requestId, charge: async () => price });
      }
      return batch.id;
    });
    return c.json({ ok: true, batch_id: batchId });
  });

  routes.get('/api/role/image/tasks/:batchId', async (c) => {
    // Paint jobs are found by id too, so the kind has to be checked.
    const batch: Job = await jobs.find(c, c.req.param('batchId'));
    if (batch.kind !== 'image-batch') throw new HttpError(404, '任务不存在');
    const images = await db.query<ImageJob>(
      "select * from jobs where user_id = $1 and kind = 'image' and input ->> 'batchId' = $2 order by request_id",
      [batch.user_id, batch.id],
    );
    return c.json({ ok: true, batch_id: batch.id, ...batchReply(images) });
  });
};
