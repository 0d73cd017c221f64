import { expect, it } from 'vitest';
import { pathOf, press } from './phone';
import { signedInPhone } from './signedInPhone';

it('leads back from a page that was opened by its address', async () => {
  const { page, open } = await signedInPhone();
  for (const [path, button, expected] of [
    ['/desktop-pet', '返回', '/discover-v2'],
    ['/music-studio', 'BACK', '/discover-v2'],
    ['/audio-lab', 'back', '/music-studio'],
    ['/compose', '返回', '/circles'],
    ['/publish-work', '关闭', '/my'],
    ['/archive', '关闭', '/discover-v2'],
  ] as const) {
    await open(path);
    await press(page, button);
    await expect.poll(() => pathOf(page)).toBe(expected);
  }
});
