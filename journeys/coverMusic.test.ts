/*
 * Follows one uploaded song through both ways of reworking it: a cover made in two steps, then a
 * new text for one passage. Each stage starts a job on the test server, and the test moves the
 * server's clock on so that the job can end before it looks for the result. Between stages it
 * tries to reset the form and backs out, so the later steps depend on the texts still being there.
 */
import { expect, test } from 'vitest';
import { newWorld, openPhone, press, says } from './phone';

test('an uploaded song is covered in two steps, and a passage of it rewritten', async () => {
  const world = newWorld();
  const { page, open, crashes } = await openPhone({
    world,
    account: await world.createAccount(),
    reducedMotion: 'reduce',
  });
  const tune = await fetch(`${world.origin}/media/tunes/reference/30.wav`);
  const file = { name: '旧歌.mp3', mimeType: 'audio/mpeg', buffer: Buffer.from(await tune.arrayBuffer()) };
  const upload = () => page.locator('input[type="file"]').setInputFiles(file);

  // Waits until the server has answered the job's request with 200, as moving the clock earlier
  // would not help a job that doesn't exist yet. The path is compared as a whole, so an empty one
  // stands for `/api/role/music/jobs` itself and not for the jobs below it.
  async function finishJob(path: string): Promise<void> {
    const isAccepted = async () =>
      (await world.calls()).some(
        (call) => call.path === `/api/role/music/jobs${path}` && call.status === 200,
      );
    await expect.poll(isAccepted).toBe(true);
    await world.advanceClock(30_000);
  }

  /** The button asks before what was typed is lost. */
  async function keepTexts(button: string): Promise<void> {
    await press(page, button);
    await press(page, '继续编辑');
  }

  await open('/cover-music');
  await upload();
  await page.getByRole('radio', { name: '两步模式' }).click();
  await press(page, '下一步');
  await finishJob('/cover-preprocess');
  await page.getByText('intro 0s').waitFor();
  await page.getByRole('textbox', { name: '改编描述' }).fill('改成夏夜海边的爵士小调');
  await press(page, 'AI 生成新歌词');
  await finishJob('/cover-lyrics');
  await expect
    .poll(() => page.getByRole('textbox', { name: '歌词预览与编辑' }).inputValue())
    .toContain('[Verse 2]');
  await keepTexts('重置');
  const cover = page.getByRole('button', { name: /^AI改编音乐/ });
  expect(await cover.textContent()).toContain('1次数');
  // As if another phone had spent the free uses.
  await world.addFault({ path: '/api/membership/me', status: 200, body: {} });
  await cover.click();
  await says(page, '现在需要12积分');
  // The click before this one brought up the price instead of a job, so the cover takes a second
  // click, made with the price known.
  await cover.click();
  await finishJob('');
  const result = page.getByRole('heading', { name: '翻唱生成完成' });
  await result.waitFor();
  expect((await result.boundingBox())?.y, 'the result stands where the button was').toBeLessThan(700);

  await page.getByRole('tab', { name: '局部改编' }).click();
  await upload();
  await press(page, '识别歌词');
  const lyrics = page.getByRole('textbox', { name: '片段新歌词' });
  const lineCount = async () => (await lyrics.inputValue()).split('\n').length;
  await expect.poll(lineCount).toBe(3);
  // Indexes start at 0, so this makes the fifth line the end of the passage, which grows from
  // three lines to four.
  await page.getByRole('button', { name: '标记为片段终点' }).nth(4).click();
  await expect.poll(lineCount).toBe(4);
  await lyrics.fill('全新的一句');
  await keepTexts('重置');
  await page.getByRole('button', { name: /^AI局部改编/ }).click();
  await finishJob('/region-edit');
  await page.getByText('已保存到音乐仓库').waitFor();

  await page.reload();
  await page.getByRole('button', { name: '播放选区', disabled: false }).waitFor();
  expect(await lyrics.inputValue()).toBe('全新的一句');
  const seconds = () => page.getByLabel('已保存结果 1').evaluate((audio: HTMLAudioElement) => audio.duration);
  // The duration is NaN until the audio's metadata has loaded, hence the poll. With 0 digits,
  // anything less than 0.5 s away from 30 passes.
  await expect.poll(seconds).toBeCloseTo(30, 0);
  expect(crashes).toEqual([]);
});
