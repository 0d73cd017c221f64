import { BUILTIN_VISUAL_STYLES } from '../../../src/services/mv/model/visualStyles';
import { sendBytes } from '../../bytes';
import type { RouteModule } from '../../contract';
import { field, readQuery } from '../../input';
import { readGivenImage } from '../../media/readMedia';
import { visualStyleUrl } from '../../media/urls';
import { requireProfile } from '../../requests';

const catalog = {
  schemaVersion: 'mv-visual-style-catalog-v2',
  libraryVersion: '1.0.0',
  styles: BUILTIN_VISUAL_STYLES.map((style) => ({
    ...style,
    thumbnail: visualStyleUrl(style.id, 'thumbnail'),
    original: visualStyleUrl(style.id, 'original'),
  })),
};

export const mvImages: RouteModule = (routes) => {
  routes.get('/api/mv-visual-styles/catalog', (c) => c.json({ ok: true, data: catalog }));

  // Fetches only these services' own media. They are small, so both variants get the same file.
  routes.get('/api/mv-video/assets/image-proxy', async (c) => {
    requireProfile(c);
    const { url } = readQuery(c, { url: field.url });
    const { bytes, contentType } = await readGivenImage(routes, url, c.get('origin'));
    return sendBytes(c, bytes, contentType);
  });
};
