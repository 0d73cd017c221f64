import type { Context, Hono } from 'hono';
import { z } from 'zod';
import type { Cloud, CloudEnv } from '../../../contract';
import { field } from '../../../input';
import { readMedia } from '../../../media/readMedia';
import { requireOwnedRow } from '../../../records/requireOwnedRow';
import { requireProfile } from '../../../requests';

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
