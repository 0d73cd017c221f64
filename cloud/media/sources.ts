import { createHash } from 'node:crypto';
import type { Hono } from 'hono';
import type { CloudEnv, Media, ObjectStore } from '../contract';
import { LOCAL_ORIGIN } from '../origin';
import { readMedia } from './readMedia';

const BUCKET = 'media-sources';
/** The URLs of older copies name the public bucket that they were in. */
const copyPath = new RegExp(`/object/(?:${BUCKET}|public/uploads)/([^/]+/reference-[0-9a-f]{64})$`);

/** Stores a copy of an image, from which media can be drawn at any time. Only `readSource` finds it at its URL. */
export async function addSource(objects: ObjectStore, authUid: string, bytes: Uint8Array): Promise<string> {
  const path = `${authUid}/reference-${createHash('sha256').update(bytes).digest('hex')}`;
  await objects.put(BUCKET, path, bytes, 'application/octet-stream', authUid);
  return `${LOCAL_ORIGIN}/storage/v1/object/${BUCKET}/${path}`;
}

/** What a medium is made from: a private copy, or a public file of these services. */
export async function readSource(
  routes: Hono<CloudEnv>,
  objects: ObjectStore,
  url: string,
  origin: string,
): Promise<Media['bytes'] | undefined> {
  const [, path] = copyPath.exec(url) ?? [];
  const source = path ? await objects.get(BUCKET, path) : await readMedia(routes, url, origin);
  return source?.bytes;
}
