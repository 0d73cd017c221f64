import { randomUUID } from 'node:crypto';
import type { Context, Hono } from 'hono';
import { type CloudEnv, HttpError, type ObjectStore } from '../../../contract';
import { secondsOf } from '../../../media/decodeAudio';
import { readMedia } from '../../../media/readMedia';
import { MAX_TUNE_SECONDS } from '../../../media/tunes/tunes';
import { LOCAL_ORIGIN } from '../../../origin';
import { requireCaller } from '../../../requests';
import type { RenderedAudio } from './audioFiles';

const BUCKET = 'uploads';

/** The audio file at a URL of these services. */
export async function loadAudio(
  routes: Hono<CloudEnv>,
  c: Context<CloudEnv>,
  url: string,
): Promise<Uint8Array<ArrayBuffer>> {
  const media = await readMedia(routes, url, c.get('origin'));
  if (!media?.contentType.startsWith('audio/')) throw new HttpError(404, '音频不存在');
  if ((await secondsOf(media.bytes)) > MAX_TUNE_SECONDS) throw new HttpError(422, '音频过长');
  return media.bytes;
}

/** Stores audio as the caller's files and passes their URLs to `record`; if that fails, deletes the files. */
export async function withStoredAudio<Result>(
  c: Context<CloudEnv>,
  objects: ObjectStore,
  files: RenderedAudio[],
  record: (urls: string[]) => Promise<Result>,
): Promise<Result> {
  const { authUid } = requireCaller(c);
  const paths = files.map(() => `${authUid}/${randomUUID()}.wav`);
  try {
    for (const [index, { bytes }] of files.entries()) {
      await objects.put(BUCKET, paths[index]!, bytes, 'audio/wav', authUid);
    }
    return await record(paths.map((path) => `${LOCAL_ORIGIN}/storage/v1/object/public/${BUCKET}/${path}`));
  } catch (error) {
    await Promise.all(paths.map((path) => objects.remove(BUCKET, path)));
    throw error;
  }
}
