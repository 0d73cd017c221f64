import { createHash } from 'node:crypto';
import type { Hono } from 'hono';
import { type CloudEnv, HttpError } from '../contract';
import { type AudioFormat, probeAudio } from '../media/probeAudio';
import { readMedia } from '../media/readMedia';

const MAX_SONG_MS = 20 * 60_000;

/** The length to pass to `measureSong` if the caller doesn't know it, either. */
export const ASSUMED_SONG_MS = 60_000;

export interface SongAudio extends AudioFormat {
  /** Seeds the simulated analyses, so that the same file always gets the same results. */
  hash: string;
  bitrate: number;
}

/**
 * Measures the song at a URL of these services. `knownDurationMs` is used for formats that can't be probed.
 */
export async function measureSong(
  routes: Hono<CloudEnv>,
  url: string,
  origin: string,
  knownDurationMs: number,
): Promise<SongAudio> {
  const media = await readMedia(routes, url, origin);
  if (!media?.contentType.startsWith('audio/')) throw new HttpError(404, '音频不存在');
  const format = (await probeAudio(media.bytes)) ?? {
    codec: media.contentType.slice('audio/'.length),
    durationMs: Math.round(knownDurationMs),
    sampleRate: 0,
    channels: 0,
  };
  if (!(format.durationMs > 0)) throw new HttpError(422, '无法读取音频');
  if (format.durationMs > MAX_SONG_MS) throw new HttpError(422, '音频过长');
  return {
    ...format,
    hash: createHash('sha256').update(media.bytes).digest('hex'),
    bitrate: Math.round((media.bytes.length * 8000) / format.durationMs),
  };
}
