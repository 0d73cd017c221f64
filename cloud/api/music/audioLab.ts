/*
 * Brings sound to the audio tools: an upload is stored and answered with its URL, and a song from
 * elsewhere is read here and passed on under its own content type.
 */
import { sendBytes } from '../../bytes';
import { HttpError, type RouteModule } from '../../contract';
import { field, readQuery } from '../../input';
import { readMedia } from '../../media/readMedia';
import { requireCaller } from '../../requests';
import { saveUpload } from '../../uploads';

export const audioLab: RouteModule = (routes, { objects }) => {
  routes.post('/api/audio-lab/upload', async (c) =>
    c.json({ ok: true, audio_url: await saveUpload(c, objects, 'audio') }),
  );

  /** Proxies a song for the audio tools when its own host doesn't let them read it. */
  routes.get('/api/audio-lab/source-proxy', async (c) => {
    requireCaller(c);
    const { source_url } = readQuery(c, { source_url: field.url });
    const sound = await readMedia(routes, source_url, c.get('origin'));
    // Also true when nothing could be read, so a missing file and one that isn't audio get the
    // same 404.
    if (!sound?.contentType.startsWith('audio/')) throw new HttpError(404, '音频不存在');
    return sendBytes(c, sound.bytes, sound.contentType);
  });
};
