import { expect, test } from 'vitest';
import { newWorld, openPhone, pathOf, press } from './phone';

const MUSIC_LIST = '/api/role/music/list';

async function phoneOfNewcomer() {
  const world = newWorld();
  const phone = await openPhone({ world, account: await world.createAccount() });
  return { ...phone, tour: phone.page.getByRole('dialog', { name: 'AI 音乐创作导航指引' }) };
}

test('a newcomer sees a tour of the four tools, and can open one from it', async () => {
  const { page, open, tour, crashes } = await phoneOfNewcomer();
  await open('/music-studio');
  for (const title of ['创作模块', '改编模块', '分轨混音台模块']) {
    await tour.getByRole('heading', { name: title }).waitFor();
    await press(page, '下一步');
  }
  await tour.getByText('04 / 04').waitFor();
  await press(page, '知道了');
  await tour.waitFor({ state: 'detached' });

  await press(page, '打开 AI 音乐创作导航指引');
  await tour.getByText('01 / 04').waitFor();
  await press(page, '改编 · 翻唱 改编');
  await expect.poll(() => pathOf(page)).toBe('/cover-music');
  expect(crashes).toEqual([]);
});

test('a tour that was opened and closed by hand stays closed when the library turns out empty', async () => {
  const { page, open, tour, world } = await phoneOfNewcomer();
  await world.addFault({ path: MUSIC_LIST, held: true });
  await open('/music-studio');
  await press(page, '打开 AI 音乐创作导航指引');
  await tour.waitFor();
  await page.keyboard.press('Escape');
  await tour.waitFor({ state: 'detached' });

  const answered = page.waitForEvent('requestfinished', (request) => request.url().includes(MUSIC_LIST));
  await world.letGo();
  await answered;
  await page.evaluate(
    () => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))),
  );
  expect(await tour.count()).toBe(0);
});
