import { expect, it } from 'vitest';
import { mvProjectWithClips } from '../testing/mvStoryboards';
import { newWorld, openPhone, pathOf, press } from './phone';

it('cuts an MV, finds the edits again, and exports it into the vault', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { projectId, project, read, clips } = await mvProjectWithClips(world, account);
  const { page, open, crashes } = await openPhone({ world, account, reducedMotion: 'reduce' });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const clock = () => page.locator('.mv-editor-clock b').innerText();
  const editorPath = `/ai-mv-video/editor/${projectId}`;
  await open(editorPath);
  await expect.poll(() => page.locator('.mv-editor-clip').count()).toBe(clips.length);

  // Dragging the first clip pans the timeline by 4 s, and doesn't count as a tap.
  const firstClip = button('视频轨道1 01');
  const { x, y } = (await firstClip.boundingBox())!;
  await page.mouse.move(x + 100, y + 10);
  await page.mouse.down();
  await page.mouse.move(x + 20, y + 10);
  await page.mouse.up();
  await expect.poll(clock).toBe('00:04');

  // A subtitle keeps its position under the finger while its panel opens.
  const line = page.locator('.mv-editor-subtitle');
  const centre = async () => {
    const box = (await line.boundingBox())!;
    return [box.x + box.width / 2, box.y + box.height / 2] as const;
  };
  const [lineX, lineY] = await centre();
  await page.mouse.move(lineX, lineY);
  await page.mouse.down();
  await page.getByLabel('字幕文字').waitFor();
  await page.mouse.move(lineX, lineY - 30);
  await expect.poll(async () => (await centre())[1]).toBeCloseTo(lineY - 30, 0);
  await page.mouse.up();
  // The Tab key passes the other clips on its way to the tool, and leaves the playhead where the arrow keys put it.
  await firstClip.press('Enter');
  for (let step = 0; step < 4; step++) await page.keyboard.press('ArrowRight');
  const split = page.getByRole('button', { name: /分割片段/ });
  const isReached = () => split.evaluate((tool) => tool === document.activeElement);
  await expect.poll(() => split.isEnabled()).toBe(true);
  while (!(await isReached())) await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect.poll(() => firstClip.count()).toBe(2);

  await button('添加转场').first().click();
  await press(page, '溶解');
  await button('字幕句 末班车还在路上').focus();
  await page.keyboard.press('Enter');
  await page.getByLabel('字幕文字').fill('车还没来');
  await press(page, '创作仓库');
  await expect.poll(async () => (await read()).draft.videoGeneration?.subtitles[1]?.text).toBe('车还没来');

  await open(editorPath);
  await button('溶解').waitFor();
  await press(page, '播放');
  await expect.poll(clock).not.toBe('00:00');
  await press(page, '暂停');

  await press(page, '导出');
  const exportStatus = async () =>
    (await world.calls()).find(({ path }) => path.endsWith('/mv/export'))?.status;
  await expect.poll(exportStatus).toBe(200);
  await world.advanceClock(20_000);
  await press(page, '到仓库查看');
  await page.getByText(project.name).first().waitFor();
  expect(pathOf(page)).toBe('/archive');
  expect(crashes).toEqual([]);
});

it('keeps an edit that could not be saved through a reload, and saves it when online again', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { projectId, read } = await mvProjectWithClips(world, account);
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });
  const cue = (text: string) => page.getByRole('button', { name: `字幕句 ${text}`, exact: true });
  await open(`/ai-mv-video/editor/${projectId}`);
  await world.addFault({ method: 'PATCH', path: '/api/mv-video-generation/mv/timeline', cut: true });
  await cue('末班车还在路上').focus();
  await page.keyboard.press('Enter');
  await page.getByLabel('字幕文字').fill('车还没来');
  await page.reload();
  await cue('车还没来').waitFor();
  await page.getByText('网络连接已断开').waitFor();

  await world.clearFaults();
  await page.evaluate(() => window.dispatchEvent(new Event('online')));
  await expect.poll(async () => (await read()).draft.videoGeneration?.subtitles[1]?.text).toBe('车还没来');
  await page.getByText('网络连接已断开').waitFor({ state: 'detached' });
});

it("shows another device's cut on return, in the same place and without the undo steps of the old one", async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { projectId, ids, read } = await mvProjectWithClips(world, account);
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const saved = async () => (await read()).draft.videoGeneration!;
  await open(`/ai-mv-video/editor/${projectId}`);
  await button('视频轨道2 02').press('Enter');
  await press(page, '拉伸');
  const speed = page.getByRole('slider', { name: '播放速度' });
  await speed.press('ArrowRight');
  await expect.poll(async () => (await saved()).timeline[1]?.playback_rate).toBeGreaterThan(1);
  expect(await button('撤销').isEnabled()).toBe(true);
  const place = await page.locator('.mv-editor-clock').innerText();

  const { videoGeneration, updatedAt: replaced_draft_at } = (await read()).draft;
  const { timeline, transitions, subtitles } = videoGeneration!;
  const changed = subtitles.map((line) => ({ ...line, text: `${line.text}！` }));
  const newerCut = { ...ids, timeline, transitions, subtitles: changed, replaced_draft_at };
  await world.callAs(account, 'PATCH', '/api/mv-video-generation/mv/timeline', newerCut);
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await button('字幕句 末班车还在路上！').waitFor();
  expect(await button('撤销').isDisabled()).toBe(true);
  expect(await speed.evaluate((slider) => slider === document.activeElement)).toBe(true);
  expect(await page.locator('.mv-editor-clock').innerText()).toBe(place);
});

it("shows a project's images on a public web host that answers API calls with the app's page", async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { projectId } = await mvProjectWithClips(world, account);
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      const settings = document.querySelector<HTMLMetaElement>('meta[name=vesaro-settings]');
      if (!settings) return;
      observer.disconnect();
      settings.content = settings.content.replaceAll('web.vesaro.invalid', location.hostname);
    }).observe(document, { childList: true, subtree: true });
  });
  let isAsked = false;
  await page.route(`http://${world.name}.localhost:*/api/mv-video/assets/**`, (route) => {
    isAsked = true;
    return route.fulfill({ body: '<!doctype html>', contentType: 'text/html' });
  });
  await open(`/ai-mv-video/editor/${projectId}`);
  await page.locator('.mv-editor-clip img[src^="blob:"]').first().waitFor();
  expect(isAsked).toBe(true);
});
