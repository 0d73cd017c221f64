import { sendBytes } from '../../bytes';
import { type Family, HttpError } from '../../contract';
import { readMedia } from '../../media/readMedia';
import { requireProfile } from '../../requests';

/** Serves only images of these services' own: it never fetches an outside URL. */
export const imageProxy: Family = (routes) => {
  routes.get('/api/mv-video/assets/image-proxy', async (c) => {
    requireProfile(c);
    const media = await readMedia(routes, c.req.query('url') ?? '', c.get('origin'));
    if (!media?.contentType.startsWith('image/')) throw new HttpError(404, '图片不存在');
    return sendBytes(c, media.bytes, media.contentType);
  });
};
