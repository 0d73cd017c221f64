import { type Context, Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { z } from 'zod';
import type { TokenSigner } from '../auth/tokens';
import { sendBytes } from '../bytes';
import { type CloudEnv, type Database, HttpError } from '../contract';
import { readBody, readQuery } from '../input';
import { imageTypes } from '../media/images';
import { requireCaller } from '../requests';
import { inThread } from '../threads/inThread';
import { formOf } from '../uploads';
import type { Objects, StoredObject, Upload } from './objects';
import { ownsPath } from './rules';

const errors = {
  denied: [403, 'Unauthorized', 'new row violates row-level security policy'],
  noBucket: [404, 'Bucket not found', 'Bucket not found'],
  missing: [404, 'not_found', 'Object not found'],
  duplicate: [409, 'Duplicate', 'The resource already exists'],
  tooLarge: [413, 'Payload too large', 'The object exceeded the maximum allowed size'],
  badType: [415, 'invalid_mime_type', 'mime type is not supported'],
  badToken: [400, 'InvalidJWT', 'The signed URL is invalid or has expired'],
  badKey: [400, 'InvalidKey', 'Invalid key'],
  noImage: [422, 'InvalidRequest', 'Invalid source image'],
} as const;

/** The only characters in the names of objects. */
const validKey = /^[\w/!.*'() &$@=;:+,?-]+$/;

const MAX_REMOVALS = 1000;

/** The storage calls of the hosted backend's client, under "/storage/v1". */
export function storageRoutes(db: Database, objects: Objects, signer: TokenSigner): Hono<CloudEnv> {
  const routes = new Hono<CloudEnv>();

  async function send(c: Context, stored: StoredObject | null, seconds: number) {
    if (!stored) return fail(c, 'missing');
    const object = c.req.path.includes('/render/image/') ? await resized(c, stored) : stored;
    if (!object) return fail(c, 'noImage');
    return sendBytes(c, object.bytes, object.contentType, {
      'cache-control': `max-age=${seconds}`,
      // Users can upload any content, and it is served from the app's own origin.
      'content-security-policy': 'sandbox',
      'x-content-type-options': 'nosniff',
    });
  }

  for (const kind of ['object', 'render/image'] as const) {
    routes.get(`/${kind}/public/:bucket/:path{.+}`, async (c) => {
      const { bucket, path } = c.req.param();
      return send(c, (await objects.bucket(bucket))?.public ? await objects.find(bucket, path) : null, 3600);
    });

    routes.get(`/${kind}/sign/:bucket/:path{.+}`, async (c) => {
      const { bucket, path } = c.req.param();
      const { token } = readQuery(c, { token: z.string().default('') });
      const claims = signer.read(token, c.get('now'));
      if (!claims || claims === 'expired' || claims.object !== `${bucket}/${path}`) {
        return fail(c, 'badToken');
      }
      return send(c, await objects.find(bucket, path), 0);
    });
  }

  routes.post('/object/sign/:bucket/:path{.+}', async (c) => {
    const { bucket, path } = c.req.param();
    const { expiresIn } = await readBody(c, { expiresIn: z.number().positive() });
    const readable = (await objects.bucket(bucket))?.public || (await ownsPath(db, c.get('caller'), path));
    if (!readable || !(await objects.find(bucket, path))) return fail(c, 'missing');

    const exp = Math.floor(c.get('now') / 1000) + expiresIn;
    const token = signer.sign({ object: `${bucket}/${path}`, exp });
    // The client encodes the path itself, except for the characters that would end it.
    const encodedPath = decodeURI(path.split('/').map(encodeURIComponent).join('/'));
    return c.json({ signedURL: `/object/sign/${bucket}/${encodedPath}?token=${token}` });
  });

  routes.get('/object/:bucket/:path{.+}', async (c) => {
    const { bucket, path } = c.req.param();
    return send(c, (await ownsPath(db, c.get('caller'), path)) ? await objects.find(bucket, path) : null, 0);
  });

  routes.post('/object/:bucket/:path{.+}', async (c, next) => {
    const megabytes = (await objects.bucket(c.req.param('bucket')))?.max_megabytes;
    if (!megabytes) return fail(c, 'noBucket');
    if (!validKey.test(c.req.param('path'))) return fail(c, 'badKey');
    if (!(await ownsPath(db, c.get('caller'), c.req.param('path')))) return fail(c, 'denied');
    return bodyLimit({ maxSize: megabytes * 1024 * 1024, onError: (context) => fail(context, 'tooLarge') })(
      c,
      next,
    );
  });
  routes.post('/object/:bucket/:path{.+}', async (c) => {
    const { bucket, path } = c.req.param();
    const { authUid } = requireCaller(c);
    const object = await uploaded(c);
    const type = object.contentType.split(';')[0]!.trim().toLowerCase();
    if ((await objects.bucket(bucket))?.allowed_mime_types?.includes(type) === false)
      return fail(c, 'badType');
    if (c.req.header('x-upsert') === 'true') {
      await objects.put(bucket, path, object.bytes, object.contentType, authUid);
    } else if (!(await objects.add(bucket, path, object, authUid))) {
      return fail(c, 'duplicate');
    }
    return c.json({ Key: `${bucket}/${path}` });
  });

  routes.delete('/object/:bucket', async (c) => {
    const bucket = c.req.param('bucket');
    const { prefixes } = await readBody(c, { prefixes: z.array(z.string()).max(MAX_REMOVALS) });
    const removed: { bucket_id: string; name: string }[] = [];
    for (const path of prefixes) {
      if (!(await ownsPath(db, c.get('caller'), path))) continue;
      if (await objects.remove(bucket, path)) removed.push({ bucket_id: bucket, name: path });
    }
    return c.json(removed);
  });

  return routes;
}

/** The bytes of an upload: the body itself, or the file in the form that the client creates for a blob. */
async function uploaded(c: Context): Promise<Upload> {
  const contentType = c.req.header('content-type') ?? 'application/octet-stream';
  if (!contentType.startsWith('multipart/form-data')) {
    const { body, bodyUsed } = c.req.raw;
    // A body that has been read is only available from Hono.
    const bytes = body && !bodyUsed ? body : new Uint8Array(await c.req.arrayBuffer());
    return { bytes, contentType };
  }
  const { file } = await formOf(c);
  if (!file) throw new HttpError(400, 'The form holds no file');
  return { bytes: file.bytes, contentType: file.type || 'application/octet-stream' };
}

/** The image in the requested width, if any; null if it can't be read. */
async function resized(c: Context, stored: StoredObject): Promise<StoredObject | null> {
  const { width, resize } = readQuery(c, {
    width: z.coerce.number().positive().optional(),
    resize: z.string().default('cover'),
  });
  if (!width) return stored;
  const { bytes, contentType } = stored;
  const original = await bytes.subarray(0, bytes.byteLength);
  const extension = contentType === 'image/jpeg' ? 'jpg' : 'png';
  const image = await inThread('resizeImage', original, width, resize === 'contain', extension);
  return image && { bytes: image, contentType: imageTypes[extension] };
}

function fail(c: Context, reason: keyof typeof errors): Response {
  const [status, error, message] = errors[reason];
  return c.json({ statusCode: String(status), error, message }, 400);
}
