/*
 * Lists, saves, downloads and deletes the images of a person, which come from two tables:
 * generated images and uploaded assets. A generated image starts as pending with an expiry; saving
 * it removes the expiry and charges vault capacity, and deleting a saved one gives that capacity
 * back. Every route that takes an image id first loads the row through `generatedImage` or
 * `uploadedImage`, which is also the ownership check. Deletions then ask `rejectWhenUsed` before
 * they touch the row, within the same transaction.
 */
import { z } from 'zod';
import { sendBytes } from '../../bytes';
import { HttpError, type Media, type Queries, type RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import { readMedia } from '../../media/readMedia';
import { type ImageSource, usagesOf } from '../../records/imageUsages';
import { changeGridUsage } from '../../records/points';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { type Owner, pageOf, requireProfile } from '../../requests';

const BUCKET = 'vault-images';
/** 0.4 slots of the creative vault. */
const GRID_UNITS = 40;

/**
 * A row of `generated_images`. `expires_at` matters only while the status is `pending`; saving
 * sets it to null.
 */
interface GeneratedImage {
  id: string;
  title: string | null;
  image_url: string;
  status: 'pending' | 'saved';
  expires_at: Date | null;
  metadata: Record<string, unknown>;
  created_at: Date;
}

interface UploadedImage {
  storage_key: string;
}

/**
 * Null when neither key is in the metadata, since comparing a missing key gives null in SQL. That
 * is why the `image` scope says `is not true`: for metadata `{}`, a plain `not` would also give
 * null and drop the row from both scopes.
 */
const isMv = "(metadata ->> 'vault_section' = 'mv' or metadata ->> 'mv_module' = 'mv_video')";
/**
 * These fragments go into the SQL text itself and not into a parameter, so the key must come from
 * the fixed enum that the list route checks.
 */
const scopes = { all: 'true', mv: isMv, image: `${isMv} is not true` };

/** The images of a person: made by the image tools, or uploaded into the vault. */
export const images: RouteModule = (routes, { db, objects }) => {
  routes.get('/api/role/image/list', async (c) => {
    const { profileId } = requireProfile(c);
    const { scope, item_id: itemId = null } = readQuery(c, {
      scope: z.enum(['all', 'mv', 'image']).default('all'),
      item_id: field.key.optional(),
    });
    const { limit, offset } = pageOf(c);
    // Asks for one row more than the page holds: with a limit of 3 and five images, four rows come
    // back, three are sent and `has_more` is true. Ordering by `id` as well keeps pages stable
    // when creation times are equal. Comparing `id::text` lets an `item_id` that is no valid id
    // match nothing instead of failing in a cast.
    const found = await db.query<GeneratedImage>(
      `select * from generated_images
        where user_id = $1 and (status = 'saved' or expires_at > $2) and ($3::text is null or id::text = $3)
          and ${scopes[scope]}
        order by created_at desc, id desc limit $4 offset $5`,
      [profileId, new Date(c.get('now')), itemId, limit + 1, offset],
    );
    return c.json({ ok: true, items: found.slice(0, limit).map(listed), has_more: found.length > limit });
  });

  routes.post('/api/role/image/save', async (c) => {
    const owner = requireProfile(c);
    const { item_id: id } = await readBody(c, { item_id: field.key });
    // The charge and the new status succeed or fail together, so a failed update cannot leave
    // capacity used by a pending image.
    const saved = await db.transaction(async (rows) => {
      const image = await generatedImage(rows, owner, id);
      // A repeated save gets the same answer without being charged again.
      if (image.status === 'saved') return image;
      if (isExpired(image, c.get('now'))) throw new HttpError(404, '图片已失效');
      await changeGridUsage(rows, owner.profileId, GRID_UNITS, c.get('now'));
      await rows.query("update generated_images set status = 'saved', expires_at = null where id = $1", [
        image.id,
      ]);
      return image;
    });
    // `saved` is the row as it was read before the update, so its status may still say `pending`.
    // Only the URL is used, which saving does not change.
    return c.json({ ok: true, image_url: saved.image_url, display_url: saved.image_url });
  });

  routes.get('/api/role/image/:source{uploaded|generated}/:id/usages', async (c) => {
    const owner = requireProfile(c);
    const source = c.req.param('source') as ImageSource;
    const id = c.req.param('id');
    // Called only for its 404: the row is not needed, but the usages of an image must not be told
    // to anyone but its owner.
    await (source === 'uploaded' ? uploadedImage : generatedImage)(db, owner, id);
    const usages = await usagesOf(db, source, owner.profileId, id);
    return c.json({ ok: true, usages, can_delete: usages.length === 0 });
  });

  routes.delete('/api/role/image/uploaded/:id', async (c) => {
    const owner = requireProfile(c);
    const id = c.req.param('id');
    // Hands the row out of the transaction, because its storage key is still needed after the row
    // is gone.
    const image = await db.transaction(async (rows) => {
      const found = await uploadedImage(rows, owner, id);
      await rejectWhenUsed(rows, 'uploaded', owner.profileId, id);
      await rows.query('delete from vault_image_assets where id::text = $1', [id]);
      return found;
    });
    // Runs only after the commit. If the transaction fails, for example because the image is in
    // use, the file stays and the row still points to an existing object.
    await objects.remove(BUCKET, image.storage_key);
    return c.json({ ok: true });
  });

  routes.delete('/api/role/image/:id', async (c) => {
    const owner = requireProfile(c);
    const id = c.req.param('id');
    await db.transaction(async (rows) => {
      const image = await generatedImage(rows, owner, id);
      await rejectWhenUsed(rows, 'generated', owner.profileId, id);
      await rows.query('delete from generated_images where id = $1', [image.id]);
      // A pending image was never charged, so giving units back for it would create free capacity.
      if (image.status === 'saved') await changeGridUsage(rows, owner.profileId, -GRID_UNITS, c.get('now'));
    });
    return c.json({ ok: true });
  });

  routes.get('/api/role/image/:id/download', async (c) => {
    const owner = requireProfile(c);
    const image = await generatedImage(db, owner, c.req.param('id'));
    if (isExpired(image, c.get('now'))) throw new HttpError(410, '图片原图已失效');
    // The URL is resolved with the app's own routes and the request's origin; if no media comes
    // back, `existing` answers 404.
    const { bytes, contentType } = existing(await readMedia(routes, image.image_url, c.get('origin')));
    return sendBytes(c, bytes, contentType, {
      'content-disposition': `attachment; filename="vesaro-${image.id.slice(0, 8)}.${contentType.replace(/^.*\/|e/g, '')}"`,
    });
  });

  routes.get('/api/mv-video/assets/vault-image-proxy', async (c) => {
    const owner = requireProfile(c);
    const { source_type: source, image_id: id } = readQuery(c, {
      source_type: z.string().optional(),
      image_id: field.key,
    });
    // Any source other than `uploaded`, including none, means a generated image. Uploads are read
    // from the bucket by key, generated images by their URL.
    const media =
      source === 'uploaded'
        ? await objects.get(BUCKET, (await uploadedImage(db, owner, id)).storage_key)
        : await readMedia(routes, (await generatedImage(db, owner, id)).image_url, c.get('origin'));
    const { bytes, contentType } = existing(media);
    return sendBytes(c, bytes, contentType);
  });
};

/**
 * Expired from the exact moment of `expires_at` on, which matches the `expires_at > now` of the
 * list: an image is either listed or expired, never both.
 */
const isExpired = (image: GeneratedImage, now: number): boolean =>
  image.status === 'pending' && image.expires_at !== null && image.expires_at.getTime() <= now;

const generatedImage = (rows: Queries, owner: Owner, id: string) =>
  requireOwnedRow<GeneratedImage>(rows, 'generated_images', owner, id, '图片不存在');

/** People write these rows themselves, so the object must lie in their own folder too. */
async function uploadedImage(rows: Queries, owner: Owner, id: string): Promise<UploadedImage> {
  // The first path segment must equal the owner's auth id, which is not the profile id in
  // `user_id`. For the key `abc/a.png`, `split_part` gives `abc`.
  const image = await rows.one<UploadedImage>(
    `select storage_key from vault_image_assets
      where user_id = $1 and id::text = $2 and split_part(storage_key, '/', 1) = $3`,
    [owner.profileId, id, owner.authUid],
  );
  if (!image) throw new HttpError(404, '图片不存在');
  return image;
}

/**
 * Must run before the row is deleted, and on the same transaction as the deletion.
 */
async function rejectWhenUsed(rows: Queries, source: ImageSource, profileId: string, id: string) {
  if ((await usagesOf(rows, source, profileId, id)).length > 0) throw new HttpError(409, '图片正在使用中');
}

/**
 * Builds the shape that the app reads, with status and expiry inside `metadata`. They come after
 * the stored metadata and so win over keys of the same name. A null expiry is left out, and so are
 * other columns that `select *` brought along, such as `user_id`.
 */
function listed({ status, expires_at, metadata, ...image }: GeneratedImage) {
  const { id, title, image_url, created_at } = image;
  return {
    id,
    title,
    image_url,
    created_at,
    metadata: { ...metadata, image_url, status, ...(expires_at && { expires_at }) },
  };
}

function existing(media: Media | null): Media {
  if (!media) throw new HttpError(404, '图片不存在');
  return media;
}
