import { createHash } from 'node:crypto';
import type { Context, Hono } from 'hono';
import { z } from 'zod';
import type { Cloud, CloudEnv, ObjectStore } from '../../../contract';
import { field } from '../../../input';
import { readMedia } from '../../../media/readMedia';
import { LOCAL_ORIGIN } from '../../../origin';
import { requireOwnedRow } from '../../../records/requireOwnedRow';
import { requireCaller, requireProfile } from '../../../requests';

export const referenceField = z.union([
  z.object({ image_base64: z.string().startsWith('data:image/') }),
  z.object({ source_type: z.enum(['generated', 'uploaded']), image_id: field.key }),
]);

type Reference = z.infer<typeof referenceField>;

/** The bytes of an image that is sent with the request, or that is in the caller's vault. */
export async function readReference(
  c: Context<CloudEnv>,
  routes: Hono<CloudEnv>,
  { db, objects }: Cloud,
  reference: Reference,
): Promise<Uint8Array | undefined> {
  if ('image_base64' in reference) {
    return Buffer.from(reference.image_base64.replace(/^[^,]*,/, ''), 'base64');
  }
  const [owner, id] = [requireProfile(c), reference.image_id];
  const missing = '参考图不存在';
  if (reference.source_type === 'uploaded') {
    const row = await requireOwnedRow<{ storage_key: string }>(db, 'vault_image_assets', owner, id, missing);
    return (await objects.get('vault-images', row.storage_key))?.bytes;
  }
  const row = await requireOwnedRow<{ image_url: string }>(db, 'generated_images', owner, id, missing);
  return (await readMedia(routes, row.image_url, c.get('origin')))?.bytes;
}

/** Stores a copy at a URL from which the redrawn images can be made at any time. */
export async function publishReference(
  c: Context<CloudEnv>,
  objects: ObjectStore,
  bytes: Uint8Array,
): Promise<string> {
  const { authUid } = requireCaller(c);
  const path = `${authUid}/reference-${createHash('sha256').update(bytes).digest('hex')}`;
  await objects.put('uploads', path, bytes, 'application/octet-stream', authUid);
  return `${LOCAL_ORIGIN}/storage/v1/object/public/uploads/${path}`;
}
