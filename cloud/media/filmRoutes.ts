import { Hono } from 'hono';
import { type CloudEnv, HttpError, type Queries } from '../contract';
import type { Objects } from '../storage/objects';
import { inLongThread } from '../threads/inThread';
import type { Montage } from './clips/montage';
import { renderOnce } from './renderOnce';
import { readSource } from './sources';

const BUCKET = 'uploads';
const UUID = '[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}';

/** Serves the finished music videos. Each is rendered once, and then stays as it is when its sources are deleted. */
export function filmRoutes(services: Hono<CloudEnv>, rows: Queries, objects: Objects): Hono<CloudEnv> {
  async function render(id: string, path: string, origin: string): Promise<void> {
    const film = await rows.one<{ montage: Montage; owner?: string }>(
      `select montage, auth_id as owner from films left join user_profiles on user_profiles.id = user_id
        where films.id = $1`,
      [id],
    );
    if (!film) throw new HttpError(404, '视频不存在');
    const { montage, owner } = film;
    const read = (url: string) => readSource(services, objects, url, origin);
    const urls = [...new Set(Object.values(montage.cuts).flatMap((cuts) => cuts.map(([url]) => url)))];
    const images = await Promise.all(urls.map(async (url) => [url, await read(url)]));
    const bytes = await inLongThread(
      'renderMontage',
      montage,
      Object.fromEntries(images),
      await read(montage.songUrl),
    );
    await objects.put(BUCKET, path, bytes, 'video/webm', owner);
  }

  return new Hono<CloudEnv>().get(`/:file{${UUID}\\.webm}`, async (c) => {
    const file = c.req.param('file');
    const path = `films/${file}`;
    if (!(await objects.find(BUCKET, path))) {
      await renderOnce(path, () => render(file.replace('.webm', ''), path, c.get('origin')));
    }
    return c.redirect(`${c.get('origin')}/storage/v1/object/public/${BUCKET}/${path}`);
  });
}
