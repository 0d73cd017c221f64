import { randomUUID } from 'node:crypto';
import type { Context, Hono } from 'hono';
import { type CloudEnv, HttpError, type ObjectStore } from '../../../contract';
import { probeAudio } from '../../../media/probeAudio';
import { readMedia } from '../../../media/readMedia';
import { MAX_TUNE_SECONDS, synthesizeTune } from '../../../media/tunes/tunes';
import { decodeWav, encodeSound, type Sound } from '../../../media/wav';
import { LOCAL_ORIGIN } from '../../../origin';
import { requireCaller } from '../../../requests';

const BUCKET = 'uploads';
/** For a file whose header tells no length. */
const ASSUMED_MS = 60_000;

/** The audio at a URL of these services. There is no decoder for compressed files: a tune of their length stands in. */
export async function loadSound(routes: Hono<CloudEnv>, c: Context<CloudEnv>, url: string): Promise<Sound> {
  const media = await readMedia(routes, url, c.get('origin'));
  if (!media?.contentType.startsWith('audio/')) throw new HttpError(404, '音频不存在');
  const seconds = (probeAudio(media.bytes)?.durationMs ?? ASSUMED_MS) / 1000;
  if (seconds > MAX_TUNE_SECONDS) throw new HttpError(422, '音频过长');
  return decodeWav(media.bytes) ?? decodeWav(synthesizeTune(`upload-${media.bytes.length}`, seconds))!;
}

/** Stores the sounds as the caller's files and hands their URLs to `record`; when that fails, they go again. */
export async function withStoredSounds<Result>(
  c: Context<CloudEnv>,
  objects: ObjectStore,
  sounds: Sound[],
  record: (urls: string[]) => Promise<Result>,
): Promise<Result> {
  const { authUid } = requireCaller(c);
  const paths = sounds.map(() => `${authUid}/${randomUUID()}.wav`);
  try {
    for (const [index, sound] of sounds.entries()) {
      await objects.put(BUCKET, paths[index]!, encodeSound(sound), 'audio/wav', authUid);
    }
    return await record(paths.map((path) => `${LOCAL_ORIGIN}/storage/v1/object/public/${BUCKET}/${path}`));
  } catch (error) {
    await Promise.all(paths.map((path) => objects.remove(BUCKET, path)));
    throw error;
  }
}
