import type { Context, Hono } from 'hono';
import { z } from 'zod';
import type { Cloud, CloudEnv } from '../../../contract';
import { field } from '../../../input';
import { readMedia } from '../../../media/readMedia';
import { addSource } from '../../../media/sources';
import { imageUrlWithout } from '../../../media/urls';
import { readVaultImage } from '../../../records/vaultImages';
import { requireCaller } from '../../../requests';

export const referenceField = z.union([
  z.object({ image_base64: z.string().startsWith('data:image/') }),
  z.object({ source_type: z.enum(['generated', 'uploaded']), image_id: field.key }),
]);

type Reference = z.infer<typeof referenceField>;

/** Each change of an image adds to the URL; of one with a long URL, a copy is stored. */
const MAX_NESTED_URL = 1000;

/** An image that a request refers to. */
export interface ReferenceImage {
  bytes: Uint8Array;
  /** Returns a URL at which the renderers find the image at any time. */
  keep(): Promise<string>;
  /** The same image without what the names stand for; null if that isn't in it or can't be taken out. */
  without(names: string[]): Promise<ReferenceImage | null>;
}

/** An image that is sent with the request, or that is in the caller's vault. */
export async function readReference(
  c: Context<CloudEnv>,
  routes: Hono<CloudEnv>,
  cloud: Cloud,
  reference: Reference,
): Promise<ReferenceImage> {
  /** With the URL of a generated image, it can be painted again. */
  const referenceTo = (bytes: Uint8Array, url = ''): ReferenceImage => ({
    bytes,
    keep: async () =>
      url && url.length < MAX_NESTED_URL ? url : addSource(cloud.objects, requireCaller(c).authUid, bytes),
    async without(names) {
      const cleared = imageUrlWithout(url, names);
      const image = cleared === url ? null : await readMedia(routes, cleared, c.get('origin'));
      return image && !Buffer.from(image.bytes).equals(bytes) ? referenceTo(image.bytes, cleared) : null;
    },
  });
  if ('image_base64' in reference)
    return referenceTo(Buffer.from(reference.image_base64.replace(/^[^,]*,/, ''), 'base64'));
  const { bytes, url } = await readVaultImage(c, routes, cloud, reference.source_type, reference.image_id);
  return referenceTo(bytes, url);
}
