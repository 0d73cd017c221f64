import type { Context, Hono } from 'hono';
import {
  parseVaultReference,
  type VaultImageSource,
} from '../../src/services/mv/model/generation/vaultReference';
import { type Cloud, type CloudEnv, HttpError, type Media, type Queries } from '../contract';
import { readMedia } from '../media/readMedia';
import { addSource } from '../media/sources';
import { type Owner, requireCaller, requireProfile } from '../requests';
import { requireOwnedRow } from './requireOwnedRow';

export const UPLOADS_BUCKET = 'vault-images';
const MISSING = '图片不存在';

interface UploadedImage {
  storage_key: string;
}

/** Users write these rows themselves, so the object must be in their own folder, too. */
export async function uploadedImage(rows: Queries, owner: Owner, id: string): Promise<UploadedImage> {
  const image = await rows.one<UploadedImage>(
    `select storage_key from vault_image_assets
      where user_id = $1 and id::text = $2 and split_part(storage_key, '/', 1) = $3`,
    [owner.profileId, id, owner.authUid],
  );
  if (!image) throw new HttpError(404, MISSING);
  return image;
}

/** An image of the caller's vault, with its URL if it was generated. */
export async function readVaultImage(
  c: Context<CloudEnv>,
  routes: Hono<CloudEnv>,
  { db, objects }: Cloud,
  source: VaultImageSource,
  id: string,
): Promise<Media & { url?: string }> {
  const owner = requireProfile(c);
  const generated =
    source === 'generated'
      ? await requireOwnedRow<{ image_url: string }>(db, 'generated_images', owner, id, MISSING)
      : undefined;
  const image = generated
    ? await readMedia(routes, generated.image_url, c.get('origin'))
    : await objects.get(UPLOADS_BUCKET, (await uploadedImage(db, owner, id)).storage_key);
  if (!image) throw new HttpError(404, MISSING);
  return { ...image, url: generated?.image_url };
}

/** The URL at which a renderer finds an image, which may be a reference to the caller's vault. */
export async function sourceUrl(
  c: Context<CloudEnv>,
  routes: Hono<CloudEnv>,
  cloud: Cloud,
  url: string,
): Promise<string> {
  const vault = parseVaultReference(url);
  if (!vault) return url;
  const { bytes } = await readVaultImage(c, routes, cloud, vault.sourceType, vault.imageId);
  return addSource(cloud.objects, requireCaller(c).authUid, bytes);
}
