/*
 * Adds the route that turns up to nine of the caller's saved images into one profile work. After
 * the body is validated, one transaction loads the images, checks their state, inserts the work
 * and marks its cover as published. A refusal at any of these steps therefore leaves neither a
 * work nor a mark behind.
 */
import { z } from 'zod';
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { requireProfile } from '../../requests';

const MAX_IMAGES = 9;

interface VaultImage {
  id: string;
  title: string | null;
  image_url: string;
  status: string;
  metadata: Record<string, unknown>;
}

/**
 * Publishes saved images as one work. The first one is the cover, and each image can be the cover of only one
 * work.
 */
export const imageWorks: RouteModule = (routes, { db }) => {
  routes.post('/api/role/image/publish', async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      item_id: field.key,
      image_item_ids: z.array(field.key).max(100).default([]),
      title: field.requiredText('作品标题', 100),
      description: field.text(160).default(''),
      visibility: z.enum(['public', 'private']).default('public'),
      publish_prompt: z.boolean().default(false),
    });
    // A set drops repeats and keeps insertion order, so item_id stays first and becomes the cover.
    // With item_id a and the list b, a, b the result is a, b. The limit of nine counts distinct
    // images, which is why a longer list can still pass.
    const ids = new Set([body.item_id, ...body.image_item_ids]);
    if (ids.size > MAX_IMAGES) throw new HttpError(422, `最多发布 ${MAX_IMAGES} 张图片`);

    const workId = await db.transaction(async (rows) => {
      const images: VaultImage[] = [];
      for (const id of ids)
        images.push(await requireOwnedRow(rows, 'generated_images', owner, id, '图片不存在'));
      const cover = images[0]!;
      // Each image has to be saved, but only the cover must be unpublished: the others may appear
      // in several works.
      if (images.some(({ status }) => status !== 'saved')) throw new HttpError(409, '图片未入库，请先保存');
      if (cover.metadata.published) throw new HttpError(409, '该图片已发布');

      const { prompt, aspect_ratio, width, height } = cover.metadata;
      // An empty prompt falls back to the cover's title. Sizes that are undefined disappear when
      // the object is serialized.
      const metadata = {
        images: images.map(({ id, image_url }) => ({ item_id: id, image_url })),
        prompt: prompt || cover.title,
        prompt_public: body.publish_prompt,
        aspect_ratio,
        width,
        height,
      };
      // $5 is used twice, so the cover image serves as both the media and the cover of the work.
      const work = await rows.one<{ id: string }>(
        `insert into profile_works (owner_id, work_type, title, description, visibility, media_url, cover_url,
            source_vault_item_id, metadata, created_at)
          values ($1, 'image', $2, $3, $4, $5, $5, $6, $7::jsonb, $8) returning id`,
        [
          owner.profileId,
          body.title,
          body.description,
          body.visibility,
          cover.image_url,
          cover.id,
          JSON.stringify(metadata),
          new Date(c.get('now')),
        ],
      );
      // Sets the flag that the check above reads the next time this image is offered as a cover.
      // The merge leaves the other metadata in place.
      await rows.query('update generated_images set metadata = metadata || $2::jsonb where id = $1', [
        cover.id,
        JSON.stringify({ published: true, profile_work_id: work!.id }),
      ]);
      return work!.id;
    });
    return c.json({ ok: true, profile_work_id: workId });
  });
};
