import { randomUUID } from 'node:crypto';
import { type Family, Refusal, requireCaller } from '../contract';

const BUCKET = 'audio-uploads';
const MOST_BYTES = 50 * 1024 * 1024;

/** Endings that browsers give no type for, or a wrong one. */
const SOUND_FILE = /\.(mp3|wav|m4a|aac|flac|ogg|opus|weba|webm)$/i;

export const audioLab: Family = (routes, { objects }) => {
  routes.post('/api/audio-lab/upload', async (c) => {
    const caller = requireCaller(c);
    const form = await c.req.formData().catch(() => null);
    const file = form?.get('file');
    if (!(file instanceof File) || file.size === 0) throw new Refusal(422, '请选择音频文件');
    if (!file.type.startsWith('audio/') && !SOUND_FILE.test(file.name))
      throw new Refusal(422, '不支持的音频格式');
    if (file.size > MOST_BYTES) throw new Refusal(413, '音频文件过大');
    const ending = SOUND_FILE.exec(file.name)?.[0].toLowerCase() ?? '';
    const path = `${caller.authUid}/${randomUUID()}${ending}`;
    const bytes = new Uint8Array(await file.arrayBuffer());
    await objects.put(BUCKET, path, bytes, file.type || 'audio/mpeg', caller.authUid);
    return c.json({ ok: true, audio_url: `${c.get('origin')}/storage/v1/object/public/${BUCKET}/${path}` });
  });

  /** Gives the tools the bytes of a song that its own host wouldn't let them read. */
  routes.get('/api/audio-lab/source-proxy', async (c) => {
    requireCaller(c);
    const source = c.req.query('source_url') ?? '';
    const url = URL.canParse(source) ? new URL(source) : null;
    const isOurs = url?.origin === c.get('origin') && /^\/(media|storage\/v1\/object)\//.test(url.pathname);
    if (!url || !isOurs) throw new Refusal(404, '音频不存在');
    const reply = await routes.request(`${url.pathname}${url.search}`, { headers: { host: url.host } });
    const type = reply.headers.get('content-type') ?? '';
    if (!reply.ok || !type.startsWith('audio/')) throw new Refusal(404, '音频不存在');
    return c.body(await reply.arrayBuffer(), 200, { 'content-type': type });
  });
};
