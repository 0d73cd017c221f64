import { createHash } from 'node:crypto';
import type { Hono } from 'hono';
import type { CloudEnv, Media, ObjectStore } from '../contract';
import { LOCAL_ORIGIN } from '../origin';
import { readCuts } from './clips/cuts';
import { readMedia } from './readMedia';
import { generatedMedium, type MediaSealer } from './sealing';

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
  const source = path
    ? await objects.get(BUCKET, path)
    : // An upload's URL has the host and port of its time.
      await readMedia(routes, url.replace(/^https?:\/\/[^/]+/, LOCAL_ORIGIN), origin);
  return source?.bytes;
}

/** The URLs of all that the media in a text are made from, directly or not. */
export function sourcesIn(text: string, sealer: MediaSealer): string[] {
  const partsOf = (path: string) => {
    try {
      return [...sealer.queryOf(LOCAL_ORIGIN + path)].flatMap(([name, value]) =>
        name === 'cuts' ? readCuts(value).map(([image]) => image) : value,
      );
    } catch {
      // Users can write anything that looks like a URL.
      return [];
    }
  };
  return [...text.matchAll(generatedMedium)]
    .flatMap(([path]) => partsOf(path))
    .flatMap((part) => [part, ...sourcesIn(part, sealer)]);
}
