import type { Locator } from 'playwright-core';
import { expect, it } from 'vitest';
import { newWorld, openPhone, press, says } from './phone';

async function openWithVault() {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  return { ...(await openPhone({ world, account })), account };
}

/** Waits until the page has scrolled the element to where no bar covers it. */
const isRevealed = (element: Locator) =>
  expect
    .poll(() => element.evaluate((node) => node.getBoundingClientRect().bottom < 0.8 * innerHeight))
    .toBe(true);

it('edits and exports a vault song in the audio lab, keeping one audio context', async () => {
  const { page, open, crashes } = await openWithVault();
  await page.addInitScript(() => {
    const contexts: AudioContext[] = [];
    window.AudioContext = new Proxy(AudioContext, {
      construct: (Context) => contexts[contexts.push(new Context()) - 1]!,
    });
    Reflect.set(window, 'openContexts', () => contexts.filter(({ state }) => state !== 'closed').length);
  });
  await open('/audio-lab');
  for (const title of ['写给夏天的信', '山谷回声']) {
    await press(page, '从音乐仓库选取');
    await page.getByRole('dialog').getByText(title).click();
    await page.getByRole('region', { name: title }).getByRole('button', { name: '播放' }).click();
  }
  await expect.poll(() => page.evaluate('openContexts()')).toBe(1);

  await page.getByRole('slider', { name: '速度' }).fill('100');
  await page.getByRole('button', { name: '高质量导出' }).click();
  const result = page.getByLabel('处理完成，已经成功保存到音乐仓库');
  await isRevealed(result);
  await page.reload();
  await expect.poll(() => result.evaluate((audio: HTMLAudioElement) => audio.duration)).toBe(24);
  expect(crashes).toEqual([]);
});

it('opens a stem group in the mixer, reorders it and exports the mix', async () => {
  const { page, world, open, crashes } = await openWithVault();
  await open('/stem-mixer');
  await press(page, '从音乐仓库导入');
  await page.getByRole('button', { name: '海边的下午 3 条分轨' }).click();
  const strips = page.locator('[data-track-id]');
  await strips.last().getByRole('button', { name: '进入画布和合成' }).click();

  await strips.nth(1).evaluate((strip) => strip.scrollIntoView({ block: 'center' }));
  await strips.first().getByRole('button', { name: '长按拖动排序' }).hover();
  await page.mouse.down();
  await page.locator('[data-dragged="true"]').waitFor();
  const target = (await strips.nth(1).boundingBox())!;
  await page.mouse.move(target.x + 20, target.y + target.height / 2);
  await page.mouse.up();

  await page.reload();
  await page.getByRole('button', { name: '高品质合成' }).click();
  await says(page, '合成完成，已经成功保存到音乐仓库');
  await isRevealed(page.getByLabel('混音版'));
  const mix = (await world.calls()).find(({ path }) => path === '/api/audio-lab/mix');
  expect(mix?.json).toMatchObject({ tracks: [{ stem: 'drums' }, { stem: 'vocals' }] });
  expect(crashes).toEqual([]);
});

it('opens a linked group only once: neither a reload nor an unknown group discards its edits', async () => {
  const { page, world, account, open } = await openWithVault();
  const { items } = await world.callAs<{ items: { id: string }[] }>(account, 'GET', '/api/audio-lab/groups');
  const link = `/stem-mixer?group_id=${items[0]!.id}`;
  const included = page.getByRole('button', { name: '进入画布和合成' });
  await open(link);
  await included.first().click();
  await expect.poll(() => included.count()).toBe(2);

  await open('/stem-mixer?group_id=unknown');
  await page.getByText('分轨加载失败').waitFor();
  expect(await included.count()).toBe(2);

  await open(link);
  await included.first().waitFor();
  expect(await included.count()).toBe(2);
});
