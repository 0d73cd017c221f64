/*
 * Drives the pages that make videos through refused uploads, lost answers, failed tasks and
 * reloads. `phoneWithVault` prepares the phone and can list the vault's titles from the server,
 * which shows what was really made. Tasks finish by moving the world's clock, not by waiting.
 * Faults are set right before the request they should hit: `cut: 'answer'` loses only the reply to
 * a request that arrives, while `cut: true` loses the request. Tasks, drafts and charges add up
 * within a test, so later counts depend on the earlier steps.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drawImage } from '../cloud/media/images';
import { press, says } from './phone';
import { signedInPhone } from './signedInPhone';

const ASSETS = '/api/vidu-video/assets';
const VIDEOS = '/api/mureka/generate/lyrics-video';
const DAY_MS = 24 * 60 * 60_000;
const MEGABYTE = 1024 * 1024;

async function phoneWithVault() {
  const phone = await signedInPhone({ reducedMotion: 'reduce' });
  const { world, account } = phone;
  await world.fillVault(account);
  // Asks the server as the same account, so the result doesn't depend on what the page has loaded.
  async function vaultTitles(category: string): Promise<string[]> {
    const path = `/api/mv-video-generation/vault?category=${category}`;
    return (await world.callAs<{ items: { title: string }[] }>(account, 'GET', path)).items.map(
      ({ title }) => title,
    );
  }
  return { ...phone, vaultTitles };
}

const picture = Buffer.from(drawImage('sea', { width: 16, height: 9 }, 'png'));
/**
 * All uploads share one small picture unless a buffer is given, so most differ only by name.
 */
const image = (name: string, buffer: Buffer = picture) => ({
  name,
  mimeType: 'image/png',
  buffer,
});
const unsupported = { name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('text') };
const chooser = (scope: Locator | Page) => scope.locator('input[type=file]');
/**
 * Waits until an alert exists, and fails if the scope holds more than one.
 */
const alertOf = (scope: Locator | Page) => scope.getByRole('alert').textContent();

it('makes a video on the workbench, past a refused upload, a refused task and a failed one', async () => {
  const { page, open, world, crashes } = await phoneWithVault();
  await open('/ai-mv-video/vidu');
  // A prompt with '#fail' makes a new task fail. The first one succeeds after its retry below, and
  // the second must show an error box.
  await page.getByLabel('提示词', { exact: true }).fill('海浪 #fail');
  // In a mode with room for one image, an upload finishes after another mode has been filled.
  await page.getByRole('tab', { name: '图生视频' }).click();
  await world.addFault({ path: ASSETS, held: true, times: 1 });
  const upload = page.waitForRequest(`**${ASSETS}?*`);
  await chooser(page).setInputFiles([image('late.png')]);
  // Kept so that the end of exactly this upload can be awaited later.
  const lateUpload = await upload;
  await page.getByRole('tab', { name: '首尾帧' }).click();
  const slot = page.getByRole('group', { name: '首帧与尾帧' });
  // One file of the two is unsupported, and neither is kept: the count stays at 0/2.
  await chooser(slot).setInputFiles([image('a.png'), unsupported]);
  expect(await alertOf(slot)).toBe('VIDU 素材上传失败');
  await slot.getByText('0/2').waitFor();
  // Three files for two places: the surplus one must not take the count beyond 2/2.
  await chooser(slot).setInputFiles([image('a.png'), image('b.png'), image('c.png')]);
  await slot.getByText('2/2').waitFor();
  expect((await world.calls()).filter(({ path }) => path.startsWith(ASSETS))).toHaveLength(5);
  // The upload from the other mode finishes only now. Its response is awaited before the order, so
  // an image landing in the wrong mode would show.
  await world.letGo();
  await lateUpload.response();

  const body = { detail: { code: 'MEMBERSHIP_POINTS_INSUFFICIENT' } };
  // The code in the body is what the page turns into '积分不足'. As only one request is refused, the
  // next press orders normally.
  await world.addFault({ method: 'POST', path: '/api/vidu-video/tasks', times: 1, status: 402, body });
  await press(page, '生成视频');
  expect(await alertOf(page)).toContain('积分不足');

  await press(page, '生成视频');
  const card = page.getByRole('article', { name: '首尾帧' });
  await card.waitFor();
  await world.advanceClock(60_000);
  // The retry reaches the server, but its answer is lost. The error box must vanish all the same,
  // and the task must end as completed.
  await world.addFault({ method: 'POST', path: '/api/vidu-video/tasks/*/retry', cut: 'answer', times: 1 });
  await press(page, '重试');
  await card.locator('.error-box').waitFor({ state: 'detached' });
  await world.advanceClock(60_000);
  await card.getByText('已完成').waitFor();
  expect(await card.locator('video').getAttribute('src')).toContain('/5.webm');

  // A list that was requested before the next task arrives after it, and no newer list does.
  await world.addFault({ method: 'GET', path: '/api/vidu-video/tasks', held: true, times: 1 });
  // The wait for the list request starts before '刷新任务' is pressed. The request is kept to learn
  // when its outdated answer has arrived.
  const read = page.waitForRequest('**/api/vidu-video/tasks?*');
  await press(page, '刷新任务');
  const late = await read;
  await world.addFault({ method: 'GET', path: '/api/vidu-video/tasks', cut: true, times: 1 });
  await press(page, '生成视频');
  // The second card shows before the old list is released, so that list, which lacks the new task,
  // has something to remove by mistake.
  await card.nth(1).waitFor();
  await world.letGo();
  await late.response();
  await world.advanceClock(60_000);
  // The new task stands first. Its error box proves that it outlived the old list and was still
  // followed to its end.
  await card.first().locator('.error-box').waitFor();

  // The page is left before the request arrives: on return, the task shows and the form is unchanged, also
  // after a reload.
  await world.addFault({ method: 'POST', path: '/api/vidu-video/tasks', cut: true, times: 1 });
  await press(page, '生成视频');
  await press(page, 'back');
  await page.goBack();
  // The third card shows that the order was made although its first request was lost.
  await card.nth(2).waitFor();
  await page.reload();
  expect(await page.getByLabel('提示词', { exact: true }).inputValue()).toBe('海浪 #fail');
  await slot.getByText('2/2').waitFor();
  expect(crashes).toEqual([]);
});

it('makes a one-click MV from ordered uploads and the vault', async () => {
  const { page, open, world, vaultTitles, crashes } = await phoneWithVault();
  await open('/ai-mv-video/one-click');
  await page.getByLabel('作品名称').fill('夏夜');
  const references = page.getByRole('group', { name: 'AI-MV参考图' });
  const uploads = ['1', '2', '3', '4', '5'].map((name) => image(`${name}.png`));
  // Unlike on the workbench, the five readable images stay when the sixth file is refused.
  await chooser(references).setInputFiles([...uploads, unsupported]);
  expect(await alertOf(references)).toBe('无法读取所选文件，请重新选择');
  await page.getByText('普通参考图需 6 张（当前 5 张）').waitFor();
  await references.getByRole('button', { name: '从仓库选择' }).click();
  // The image from the vault becomes the sixth and last one, which completes the set.
  await press(page, '月下海岸');
  await references.getByText('6/6').waitFor();
  // Moves the last image up by one: '5.png', '月下海岸' becomes '月下海岸', '5.png'.
  await references.getByRole('button', { name: '上移素材' }).last().click();
  expect((await references.locator('li > p').allTextContents()).slice(-2)).toEqual(['月下海岸', '5.png']);

  await press(page, '从仓库选择');
  // The list must have loaded before the absence of the other two songs means anything.
  await page.getByRole('button', { name: '山谷回声' }).waitFor();
  expect(
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /雨停之前|海边的下午/ })
      .count(),
  ).toBe(0);
  await press(page, '山谷回声');

  // The request is refused after the page was left, and the next visit shows that.
  const body = { detail: { code: 'MEMBERSHIP_POINTS_INSUFFICIENT' } };
  await world.addFault({
    method: 'POST',
    path: '/api/vidu-video/tasks',
    times: 1,
    held: true,
    status: 402,
    body,
  });
  await press(page, 'AI生成音乐MV');
  await press(page, 'back');
  // The refusal is released while another page is open, so nothing on the MV page can react to it
  // directly.
  await world.letGo();
  await page.goBack();
  await page.getByRole('alert').getByText('积分不足').waitFor();

  await press(page, 'AI生成音乐MV');
  await says(page, '正在生成整支音乐MV');
  // A second tap asks before it orders the same MV again.
  await press(page, 'AI生成音乐MV');
  await press(page, '取消');
  await world.advanceClock(60_000);
  await page.getByRole('article', { name: '夏夜' }).getByText('单个最终成片').waitFor();
  // The cancelled second order must not have made another MV, so the title is there once.
  expect((await vaultTitles('mv_materials')).filter((title) => title === '夏夜')).toHaveLength(1);

  // A newer order doesn't hide a failure, which is told at one visit only.
  await page.getByLabel('作品名称').fill('#fail');
  await press(page, 'AI生成音乐MV');
  await page.getByLabel('作品名称').fill('秋夜');
  await press(page, 'AI生成音乐MV');
  // Lets both orders end together: '#fail' with an error and '秋夜' with a video.
  await world.advanceClock(60_000);
  await page.getByRole('article', { name: '秋夜' }).waitFor();
  await page.getByRole('alert').getByText('#fail · 失败 · 积分已退回').waitFor();
  await page.reload();
  await page.getByRole('article', { name: '秋夜' }).waitFor();
  // Waits until the form is back, since counting alerts on a page still loading would prove
  // nothing.
  await page.getByRole('button', { name: 'AI生成音乐MV' }).waitFor();
  expect(await page.getByRole('alert').count()).toBe(0);
  expect(crashes).toEqual([]);
});

it('restores the draft of a lyric video with its file, generates it, and resets', async () => {
  const { page, open, world, account, vaultTitles, crashes } = await phoneWithVault();
  // The label is matched in part, as the button may hold more text than this.
  const generate = () => page.getByRole('button', { name: /生成简易MV/ }).click();
  // Lists the stored drafts by the prefix of their keys. After the reset at the end, none may
  // remain.
  const storedDrafts = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('simple_mv_draft')));
  await open('/ai-mv-video/simple');
  await generate();
  expect(await alertOf(page)).toBe('请先上传音乐或从音乐库选择歌曲');
  await press(page, '音乐库选歌');
  await press(page, '写给夏天的信');
  const folder = await mkdtemp(join(tmpdir(), 'lyric-video-'));
  // A buffer of this size would take the browser's driver ten seconds.
  await writeFile(join(folder, 'huge.png'), Buffer.alloc(10 * MEGABYTE + 1));
  // The size is 10 × 1,048,576 + 1 = 10,485,761 bytes, one byte over the limit. The last file
  // input of the page is the one for the background.
  await chooser(page).last().setInputFiles(join(folder, 'huge.png'));
  expect(await alertOf(page)).toBe('背景图不能超过 10MB');
  await chooser(page).last().setInputFiles(unsupported);
  // Waits for this very text, because `alertOf` could still return the earlier message about the
  // size.
  await page.getByRole('alert').getByText('无法读取这张图片').waitFor();
  await writeFile(join(folder, 'deleted.png'), picture);
  await chooser(page).last().setInputFiles(join(folder, 'deleted.png'));
  await page.getByAltText('deleted.png').waitFor();
  // The picked file vanishes from disk after its preview has shown, so generating can no longer
  // read it and must ask for another.
  await rm(folder, { recursive: true });
  await generate();
  await page.getByRole('alert').getByText('请重新选择').waitFor();
  await chooser(page)
    .last()
    .setInputFiles(image('sky.png', await page.screenshot()));
  await page.getByAltText('sky.png').waitFor();

  // The order arrives, but shows as failed: from then on, only the button repeats it, and it is charged once.
  const { points_balance: before } = await world.membershipOf(account);
  // Counts from the balance before the first order, so the sums below are totals for the whole
  // test.
  const spent = async () => before - (await world.membershipOf(account)).points_balance;
  // The first attempt arrives without an answer, and up to five more get a 502. That uses up the
  // page's own attempts until the alert shows.
  await world.addFault({ method: 'POST', path: VIDEOS, cut: 'answer', times: 1 });
  await world.addFault({ method: 'POST', path: VIDEOS, status: 502, times: 5 });
  await generate();
  await expect
    .poll(async () => {
      // Ends the pause before the next attempt.
      await page.evaluate(() => window.dispatchEvent(new Event('online')));
      return page.getByRole('alert').count();
    })
    .toBe(1);
  await press(page, 'back');
  await page.getByRole('link', { name: /简易歌词MV制作/ }).click();
  await says(page, '已恢复上次草稿');
  expect(await alertOf(page)).toBe('简易MV生成失败，请稍后重试');
  await page.reload();
  await page.getByAltText('sky.png').waitFor();
  // After the failure was told, a reload must not start the order again by itself.
  expect(await page.getByRole('button', { name: /生成中/ }).count()).toBe(0);
  await generate();
  await page.getByText('已保存至 MV仓库 · MV作品').waitFor();
  // The order had already arrived at the first attempt, so repeating it must cost 20 once and not
  // twice.
  expect(await spent()).toBe(20);
  await press(page, '音乐库选歌');
  await press(page, '山谷回声');

  // Leaving the page saves immediately.
  await press(page, 'back');
  await page.getByRole('link', { name: /简易歌词MV制作/ }).click();
  await says(page, '已恢复上次草稿');
  await page.reload();
  await page.getByAltText('sky.png').waitFor();
  expect(await page.getByLabel('MV标题').inputValue()).toBe('山谷回声');

  // The answer is lost, and the page is left and reloaded meanwhile: there is one charge and one video.
  await world.addFault({ method: 'POST', path: VIDEOS, cut: 'answer' });
  const unanswered = page.waitForRequest(`**${VIDEOS}`);
  await generate();
  await press(page, 'back');
  await page.getByRole('link', { name: /简易歌词MV制作/ }).click();
  // The pending order is still known after leaving and returning, so the button shows it as
  // running.
  await page.getByRole('button', { name: /生成中/ }).waitFor();
  // Makes sure the order has gone out before the reload ends the page that sent it.
  await unanswered;
  await page.reload();
  await world.clearFaults();
  await page.getByText('已保存至 MV仓库 · MV作品').waitFor();
  // The second video brings the total from 20 to 40, however often its order was repeated.
  expect(await spent()).toBe(40);
  expect(await vaultTitles('mv_works')).toContain('山谷回声');

  // Days later, the app doesn't repeat an unanswered order by itself.
  await world.addFault({ method: 'POST', path: VIDEOS, cut: true });
  const order = page.waitForRequest(`**${VIDEOS}`);
  await generate();
  await order;
  // Moves only the page's clock, by 2 × 86,400,000 = 172,800,000 ms. The order then counts as too
  // old to be resumed.
  await page.clock.setFixedTime(Date.now() + 2 * DAY_MS);
  await page.reload();
  await page.getByAltText('sky.png').waitFor();
  expect(await page.getByRole('button', { name: /生成中/ }).count()).toBe(0);
  // Cancelling the question keeps the draft, so the image must still be there. Only the confirmed
  // reset below removes it.
  await press(page, '重置');
  await press(page, '取消');
  await page.getByAltText('sky.png').waitFor();
  await press(page, '重置');
  await press(page, '确认');
  await says(page, '已重置');
  expect(await storedDrafts()).toEqual([]);
  expect(crashes).toEqual([]);
});
