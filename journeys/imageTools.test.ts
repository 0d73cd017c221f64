/*
 * Follows image generation from prompt to saved picture, and the pixel art tool beside it, through
 * lost connections, reloads and expiry. Tests order images in the page, let the world finish them,
 * and then compare what the page shows with the submissions the world recorded. Two clocks are in
 * play: the world's decides when batches finish and expire, the page's decides how long the app
 * believes it has waited, and tests move one or both. Faults set on the world stay until they are
 * cleared or their count is used up, so their place among the steps matters.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { pathOf, press, says } from './phone';
import { signedInPhone } from './signedInPhone';
import { navigate } from './tour/visit';

/**
 * Orders are posted to exactly this path. Polls go to the same path plus a slash and more, so a
 * fault on `${TASKS}/` cuts the polling and lets the order through.
 */
const TASKS = '/api/role/image/tasks';
const DAY_MS = 24 * 60 * 60_000;
/**
 * A PNG starts with an 8-byte signature, then the IHDR chunk's 4-byte length and 4-byte type; the
 * width follows at 8 + 4 + 4 = 16, as a big-endian 32-bit number.
 */
const PNG_WIDTH_OFFSET = 16;

async function imageToolPhone() {
  const phone = await signedInPhone({ reducedMotion: 'reduce' });
  const { world } = phone;
  // The strict comparison leaves out polls, so the length of this list is the number of times an
  // order was sent.
  const submissions = async () => (await world.calls()).filter(({ path }) => path === TASKS);
  async function finishBatch(): Promise<void> {
    // The batch must have been accepted before time moves, or the minute would pass before it
    // exists. With no submission yet the status is undefined and the poll goes on.
    await expect.poll(async () => (await submissions()).at(-1)?.status).toBe(200);
    await world.advanceClock(60_000);
  }
  return { ...phone, submissions, finishBatch };
}

async function choose(page: Page, name: string, mimeType: string, buffer: Buffer): Promise<void> {
  // Sets the file on the input directly, without a file chooser; the page must have a single file
  // input, or the locator is ambiguous.
  await page.locator('input[type=file]').setInputFiles({ name, mimeType, buffer });
}

const generate = (page: Page) => page.getByRole('button', { name: /AI生成图片/ }).click();

it('develops a batch with a mentioned reference, through a lost poll and a visit to the vault', async () => {
  const { page, open, world, submissions, finishBatch, crashes } = await imageToolPhone();
  const alerts: string[] = [];
  // Once a listener is registered, Playwright no longer dismisses dialogs itself. Each one must be
  // answered here, or the page stays blocked.
  page.on('dialog', (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
  await open('/develop-image');
  // Name and type both claim a PNG, so the refusal has to come from the bytes.
  await choose(page, 'broken.png', 'image/png', Buffer.from('no image'));
  await expect.poll(() => alerts).toEqual(['仅支持 JPEG / PNG 格式的图片']);
  // A screenshot is a convenient real PNG.
  await choose(page, 'photo.png', 'image/png', await page.screenshot());
  await page.getByRole('button', { name: '移除参考图1' }).waitFor();
  await page.getByRole('textbox').fill('海边 #partial @');
  await page.getByRole('option', { name: '参考图1' }).click();
  await page.getByRole('radio', { name: '4', exact: true }).check();

  await world.addFault({ path: `${TASKS}/`, cut: true });
  await generate(page);
  await page.getByText('图片正在生成，请在此页面等待').waitFor();
  await page.locator('.image-results .back-with-vault > button').last().click();
  await expect.poll(() => pathOf(page)).toBe('/archive');
  await page.goBack();
  await page.getByRole('heading', { name: '正在显影' }).waitFor();
  expect(await page.locator('.develop-reference').count()).toBe(1);
  // The batch finishes while polls are still cut. Once the fault is cleared, the page has to learn
  // of it by polling again on its own.
  await finishBatch();
  await world.clearFaults();

  await page.getByRole('heading', { name: '显影完成' }).waitFor();
  await page.getByText('2 张  ·  含参考图').waitFor();
  await page.getByRole('button', { name: '保存', exact: true }).first().click();
  await page.getByRole('button', { name: '已保存' }).waitFor();
  await page.reload();
  await page.getByRole('button', { name: '已保存' }).waitFor();
  // toMatchObject also compares an array's length, so this proves that lost polls, the vault visit
  // and the reload led to no second order.
  expect((await submissions()).map(({ json }) => json)).toMatchObject([
    {
      prompt: '海边 #partial @图1',
      n: 4,
      subject_references: [{ image_base64: expect.stringMatching(/^data:image/) }],
    },
  ]);
  expect(crashes).toEqual([]);
});

it('finds a batch again that was closed, and then reloaded, while it ran', async () => {
  const { page, open, world, submissions, finishBatch } = await imageToolPhone();
  await open('/develop-image');
  await page.getByRole('textbox').fill('海边');
  // The order arrives but its answer is lost, once. The page can't know whether it was accepted
  // and has to send it again.
  await world.addFault({ method: 'POST', path: TASKS, cut: 'answer', times: 1 });
  await world.addFault({ path: `${TASKS}/`, cut: true });
  await generate(page);
  await page.getByText('图片正在生成，请在此页面等待').waitFor();
  await page.locator('.image-results').getByRole('button', { name: 'back' }).click();
  expect(await page.getByRole('textbox').inputValue()).toBe('海边');
  await press(page, '显 影 中 …');
  // The repeated order must be out before the reload, so that the reloaded page has a running
  // batch to find.
  await expect.poll(async () => (await submissions()).length).toBe(2);
  await page.reload();
  await page.getByRole('heading', { name: '正在显影' }).waitFor();
  await finishBatch();
  await world.clearFaults();
  await page.getByRole('heading', { name: '显影完成' }).waitFor();

  await page.locator('.image-results').getByRole('button', { name: 'back' }).click();
  await press(page, '查看上次结果');
  await page.getByRole('button', { name: '保存', exact: true }).waitFor();
  const requestIds = (await submissions()).map(({ json }) => (json as JsonRecord).client_request_id);
  // Two submissions with one distinct id: the repeat names the same request, so it can be
  // recognised as the same order.
  expect(new Set(requestIds).size).toBe(1);

  // Days later, the app doesn't repeat an unanswered order by itself.
  await page.locator('.image-results').getByRole('button', { name: 'back' }).click();
  await world.addFault({ method: 'POST', path: TASKS, cut: true });
  // Waiting begins before the click, or a quick request could be missed.
  const order = page.waitForRequest(`**${TASKS}`);
  await generate(page);
  await order;
  // Fixes only the page's Date, while its timers keep running. It is set before the reload, so the
  // app starts up believing that two days have gone by.
  await page.clock.setFixedTime(Date.now() + 2 * DAY_MS);
  await page.reload();
  await page.getByText('本次等待已中断').waitFor();
});

it('shows images that were finished after the page had stopped waiting, as soon as the user returns', async () => {
  const { page, open, world, finishBatch } = await imageToolPhone();
  // Installed before the app loads, so that the timers it creates can be moved by fastForward.
  await page.clock.install();
  // A well-formed answer that reports no progress: unlike a cut connection, it keeps the page
  // waiting until its own limit.
  const body = { ok: true, status: 'running', requested_count: 1, succeeded_count: 0, tasks: [] };
  await world.addFault({ path: `${TASKS}/`, status: 200, body });
  await open('/develop-image');
  await page.getByRole('textbox').fill('海边');
  const polled = page.waitForResponse(`**${TASKS}/*`);
  await generate(page);
  // The first poll must be answered before the jump, so that the page is truly waiting when 16
  // minutes pass at once.
  await polled;
  await page.clock.fastForward(16 * 60_000);
  await page.getByText('生图任务仍在排队，请稍后返回查看').waitFor();
  await finishBatch();
  await world.clearFaults();
  // The test's page never really loses focus, so the return is imitated with the event.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await page.getByRole('heading', { name: '显影完成' }).waitFor();
});

it('tells what became of images that all failed, or expired before the user returned', async () => {
  const { page, open, world, finishBatch } = await imageToolPhone();
  await open('/develop-image');
  await page.getByRole('textbox').fill('海边 #fail');
  await generate(page);
  await finishBatch();
  await page.getByRole('alert').filter({ hasText: '积分已退回' }).waitFor();

  await page.locator('.image-results').getByRole('button', { name: 'back' }).click();
  await page.getByRole('textbox').fill('海边');
  await world.addFault({ path: `${TASKS}/`, cut: true });
  const polled = page.waitForRequest(`**${TASKS}/*`);
  await generate(page);
  // A poll shows that the order was accepted; only then can its images grow old.
  await polled;
  await world.advanceClock(2 * DAY_MS);
  await page.clock.setFixedTime(Date.now() + 2 * DAY_MS);
  await page.reload();
  // With polls still cut, the page must not guess the outcome from its own clock. The expiry
  // appears only after the connection returns.
  await page.getByRole('heading', { name: '正在显影' }).waitFor();
  await world.clearFaults();
  await page.getByRole('heading', { name: '图片已过期' }).waitFor();
  expect(await page.locator('.image-result').count()).toBe(0);
});

it('says after a day that images have expired, except for those saved in the vault', async () => {
  const { page, open, world, account, finishBatch } = await imageToolPhone();
  await open('/develop-image');
  await page.getByRole('textbox').fill('海边 #partial');
  await page.getByRole('radio', { name: '4', exact: true }).check();
  await generate(page);
  await finishBatch();
  await page.getByRole('heading', { name: '显影完成' }).waitFor();
  const { items } = await world.callAs<{ items: { id: string }[] }>(account, 'GET', '/api/role/image/list');
  // Saved behind the page's back, so the page has to learn from the server which image survives.
  await world.callAs(account, 'POST', '/api/role/image/save', { item_id: items[0]!.id });
  await world.advanceClock(2 * DAY_MS);
  await page.clock.setFixedTime(Date.now() + 2 * DAY_MS);
  await page.reload();
  await page.getByRole('alert').filter({ hasText: '未保存的已失效' }).waitFor();
  // The pattern fits both the unsaved and the saved label. A list with just the saved one shows
  // that the other image lost its button.
  expect(await page.getByRole('button', { name: /^已?保存$/ }).allTextContents()).toEqual(['已保存']);
  expect(await page.getByText('积分已退回').count()).toBe(0);
});

it('keeps the prompt, its references and the paid images when the app is killed', async () => {
  const { page, open, world, submissions, finishBatch } = await imageToolPhone();
  await open('/develop-image');
  await choose(page, 'photo.png', 'image/png', await page.screenshot());
  await page.getByRole('button', { name: '移除参考图1' }).waitFor();
  await page.getByRole('textbox').fill('把 @图1 改成夜晚');

  async function restart(): Promise<Page> {
    // A new page in the same context shares localStorage and IndexedDB with the old one but has
    // its own sessionStorage, as after a killed app. What the page restores must therefore come
    // from the shared stores.
    const next = await page.context().newPage();
    await next.goto(page.url());
    return next;
  }
  const second = await restart();
  // Ordering before the restored picture has its source could send the prompt without it.
  await second.locator('.develop-reference img[src]').waitFor();
  await generate(second);
  await finishBatch();
  expect((await submissions()).map(({ json }) => json)).toMatchObject([
    {
      prompt: '把 @图1 改成夜晚',
      subject_references: [{ image_base64: expect.stringMatching(/^data:image/) }],
    },
  ]);

  const third = await restart();
  const alerts: string[] = [];
  third.on('dialog', (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
  // Only the world's clock moves. The page still takes the image for valid, so the message comes
  // from a refused save.
  await world.advanceClock(DAY_MS);
  await press(third, '保存');
  await expect.poll(() => alerts).toEqual(['这张图片已过期或被删除，无法保存。']);

  await third.locator('.image-results').getByRole('button', { name: 'back' }).click();
  await third.evaluate(async () => {
    // Emptying the store behind the app's back leaves a reference whose picture is gone. Both
    // requests are awaited through their success events, so the store is empty before the next
    // order.
    const opening = indexedDB.open('vesaro-picked-images');
    await new Promise((resolve) => opening.addEventListener('success', resolve));
    const images = opening.result.transaction('images', 'readwrite').objectStore('images');
    await new Promise((resolve) => images.clear().addEventListener('success', resolve));
  });
  await generate(third);
  // The list still holds the earlier message, hence the last entry. The count below shows that the
  // order was stopped before it was sent.
  await expect.poll(() => alerts.at(-1)).toBe('参考图1读不到了，请移除后重新添加。');
  expect(await submissions()).toHaveLength(1);
});

it('makes a cover for a playlist and sets it, after a failed attempt', async () => {
  const { page, open, world, account, submissions, finishBatch } = await imageToolPhone();
  const { playlist } = await world.callAs<{ playlist: { id: string } }>(
    account,
    'POST',
    '/api/role/playlist/create',
    {
      name: '夜航',
    },
  );
  const studio = `/cover-studio?type=playlist&id=${playlist.id}`;
  // Runs before the app's own scripts on each load, so the studio finds the playlist's name
  // although it is opened by URL. The key is the path including its query.
  await page.addInitScript((path) => {
    sessionStorage.vesaro_cover_subjects = JSON.stringify({ [path]: { name: '夜航' } });
  }, studio);
  await open(studio);
  await page.getByRole('textbox').fill('星空');
  await page.getByRole('radio', { name: '不显示名称' }).check();
  await generate(page);
  await finishBatch();
  await press(page, '保存');

  await world.addFault({ method: 'PATCH', path: '/api/role/playlist/', status: 500, times: 1 });
  await press(page, '用作封面');
  await page.getByRole('alert').filter({ hasText: '设置封面失败' }).waitFor();
  // This failure is held back until letGo(), by which time the studio has been left. It must then
  // be reported on the page the user has gone to. Both faults apply once, so the third attempt
  // succeeds.
  await world.addFault({ method: 'PATCH', path: '/api/role/playlist/', status: 500, times: 1, held: true });
  await press(page, '用作封面');
  await navigate(page, '/music-mv');
  await page.locator('.image-results').waitFor({ state: 'detached' });
  await world.letGo();
  await says(page, '设置封面失败');
  await navigate(page, studio);
  await press(page, '用作封面');
  await page.getByRole('dialog').locator('img').first().waitFor();
  expect(pathOf(page)).toBe('/archive');

  // The default makes an empty list fail in the expectation below rather than throw while
  // destructuring.
  const [{ json } = {}] = await submissions();
  expect(json).toMatchObject({ prompt: '星空', song_title: '夜航', show_song_title: false });
  expect(json).not.toHaveProperty('song_genre');
});

it('makes a cover for a song of the vault and sets it', async () => {
  const { page, open, world, account, submissions, finishBatch } = await imageToolPhone();
  await world.fillVault(account);
  await open('/archive?expand=music');
  const card = page.getByRole('article', { name: '山谷回声', exact: true }).first();
  await card.locator('.song-card-texts').click();
  await press(page, '更换封面');
  await page.getByRole('button', { name: /新建封面/ }).click();
  await page.getByText('正在为「山谷回声」创作封面').waitFor();
  await page.getByRole('textbox').fill('星空');
  await generate(page);
  await finishBatch();
  await press(page, '保存');
  // Registered before the press and awaited later: the address the page sent is compared with the
  // one the vault then lists.
  const coverSet = page.waitForRequest('**/api/role/music/cover');
  await press(page, '用作封面');
  await card.waitFor();

  const { items } = await world.callAs<{ items: { title: string; metadata: { cover_image?: string } }[] }>(
    account,
    'GET',
    '/api/role/music/list',
  );
  const song = items.find(({ title }) => title === '山谷回声')!;
  expect(song.metadata.cover_image).toBe((await coverSet).postDataJSON().cover_url);
  expect((await submissions())[0]!.json).toMatchObject({
    song_title: '山谷回声',
    song_genre: expect.any(String),
  });
});

it('turns a vault image into pixel art, keeps it after an invalid file, and exports it', async () => {
  const { page, open } = await imageToolPhone();
  await open('/style-image');
  await page.getByRole('button', { name: '从仓库选取' }).click();
  await page.getByRole('button', { name: '选取 月下海岸' }).waitFor();
  // count() doesn't wait, so it is read only after the other image has appeared and the list is
  // known to be loaded.
  expect(await page.getByRole('button', { name: '选取 晨雾山谷' }).count()).toBe(0);
  await press(page, '选取 月下海岸');
  await page.getByRole('radio', { name: 'Game Boy' }).check();
  await page.getByText('格 · 4色').waitFor();
  await page.keyboard.press('3');
  await page.getByRole('img', { name: '原图' }).waitFor();

  await choose(page, 'notes.txt', 'text/plain', Buffer.from('text'));
  await page.getByText('请上传图片文件').waitFor();
  // The refused text file must leave the earlier picture in place, or there would be nothing to
  // export. The download is awaited together with the press, so its event can't be missed.
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, '导出 PNG')]);
  expect(download.suggestedFilename()).toBe('pixel-forge.png');
  const png = await readFile(await download.path());
  expect(png.readUInt32BE(PNG_WIDTH_OFFSET)).toBe(400);

  await choose(page, 'again.png', 'image/png', png);
  await page.getByText('again.png').waitFor();
  // The export is read back into its grid: 400 pixels over 50 cells makes 8 pixels a cell.
  await page.getByText('400×400 → 50×50格').waitFor();
});
