import type { Context, Hono } from 'hono';
import { z } from 'zod';
import type { Cloud, CloudEnv } from '../../../contract';
import { field } from '../../../input';
import { readVaultImage } from '../../../records/vaultImages';

export const referenceField = z.union([
  z.object({ image_base64: z.string().startsWith('data:image/') }),
  z.object({ source_type: z.enum(['generated', 'uploaded']), image_id: field.key }),
]);

type Reference = z.infer<typeof referenceField>;

/** The bytes of an image that is sent with the request, or that is in the caller's vault. */
export async function readReference(
  c: Context<CloudEnv>,
  routes: Hono<CloudEnv>,
  cloud: Cloud,
  reference: Reference,
): Promise<Uint8Array> {
  if ('image_base64' in reference) {
    return Buffer.from(reference.image_base64.replace(/^[^,]*,/, ''), 'base64');
  }
  return (await readVaultImage(c, routes, cloud, reference.source_type, reference.image_id)).bytes;
}
