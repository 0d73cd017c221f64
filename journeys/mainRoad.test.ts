/*
 * Takes a new account through making music, first in the guided form up to publishing a song, then
 * in the pro form with its chips, language check and kept draft. Generation runs as jobs, so the
 * first test waits until the submissions are answered and then moves the world's clock. From then
 * on it finds the song by `TITLE` in the results, the vault and the chart, and finally compares
 * what another account gets with what the owner has stored. Its steps build on each other and
 * can't be reordered.
 */
import { expect, test } from 'vitest';
import { newWorld, openPhone, press } from './phone';

const TITLE = '海岸线以南';

test('a newcomer makes two songs, and saves, covers and publishes one of them', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { page, open, crashes } = await openPhone({ world, account, reducedMotion: 'reduce' });
  // Locators are resolved anew at each use, so these can be defined before a song exists and still
  // work after the sheet has closed and opened again.
  const sheet = page.getByRole('dialog', { name: TITLE });
  const cards = page.getByRole('article', { name: TITLE });
  const current = page.locator('.vm-current-result');

  // Waits until `count` calls to `submission` have been answered, then moves the clock on by 30
  // seconds; moving it sooner could miss a job that isn't accepted yet. The path is compared
  // whole, so the lyrics job at `/api/role/music/jobs/lyrics` is not counted among the two song
  // jobs at `/api/role/music/jobs`.
  async function finishJobs(submission: string, count: number): Promise<void> {
    const accepted = async () =>
      (await world.calls()).filter(({ path, status }) => path === submission && status !== null).length;
    await expect.poll(accepted).toBe(count);
    await world.advanceClock(30_000);
  }

  await open('/discover-v2');
  await press(page, 'AI音乐创作');
  await page.getByRole('heading', { name: '创作模块' }).waitFor();
  // Runs for steps 1, 2 and 3, so the button is pressed three times before the guide's closing
  // button is used.
  for (let step = 1; step < 4; step += 1) await press(page, '下一步');
  await press(page, '知道了');
  await page.locator('[data-guide="music-studio-compose"]').click();

  await page.getByRole('textbox', { name: '创作方向' }).fill('夏夜沿着海岸线开车，想起一位老朋友');
  await press(page, '流行 Pop');
  const generate = page.getByRole('button', { name: /^AI生成音乐/ });
  // A direction and a style are set, but there are no lyrics and no title yet, so generating must
  // still be locked.
  expect(await generate.isDisabled()).toBe(true);
  await press(page, '生成歌词');
  await finishJobs('/api/role/music/jobs/lyrics', 1);
  expect(await page.getByRole('textbox', { name: '歌词' }).inputValue()).toContain('[Chorus]');
  await page.getByRole('textbox', { name: '歌曲名称' }).fill(TITLE);

  await generate.click();
  await finishJobs('/api/role/music/jobs', 2);
  // `count()` does not wait, so the end of the running tasks is awaited before the cards are
  // counted.
  await page.getByRole('button', { name: '取消任务' }).waitFor({ state: 'detached' });
  expect(await cards.count()).toBe(2);
  await current.getByRole('button', { name: '播放' }).click();
  await current.getByRole('button', { name: '暂停' }).waitFor();

  await current.getByText(TITLE).click();
  await press(page, '保存入库');
  await sheet.getByRole('button', { name: '发布作品' }).waitFor();
  await press(page, '更换封面');
  await page.getByRole('button', { name: /到仓库选择/ }).click();
  await page.locator('button.ag-card:enabled').first().click();
  await press(page, '设为歌曲封面');
  // Choosing a cover closes the sheet, so it is opened again by the song's title before
  // publishing.
  await sheet.waitFor({ state: 'detached' });

  await current.getByText(TITLE).click();
  await press(page, '发布作品');
  await page.getByRole('textbox', { name: '作品介绍' }).fill('写给那个夏天');
  await press(page, '确认发布');
  await sheet.getByRole('button', { name: '已发布' }).waitFor();
  await press(page, '打轴匹配歌词');
  await page.getByRole('button', { name: TITLE, pressed: true }).waitFor();

  // Opening another page loads the app anew, so the published mark has to come from what was
  // stored.
  await open('/vesaro-music');
  await current.getByText('已发布').waitFor();
  await page.getByRole('button', { name: /创作仓库/ }).click();
  await page.locator('.vault-section-title', { hasText: '音乐仓库' }).click();
  const vault = page.locator('.vault');
  await vault.getByRole('article', { name: TITLE }).getByText('已发布').waitFor();
  await vault.getByRole('article', { name: TITLE }).getByText('24h有效').waitFor();

  // A song with hardly any plays is on one of the last pages of the weekly chart.
  await open('/music-mv');
  await press(page, '新榜');
  const chartRows = page.locator('.insp-track-main');
  const ownRow = chartRows.filter({ hasText: TITLE });
  await chartRows.first().waitFor();
  // `count()` returns at once, which is why the first row is awaited before the loop. The loop has
  // no limit of its own: it ends when the row turns up or when a press fails.
  while ((await ownRow.count()) === 0) await press(page, '下一页');
  await ownRow.click();
  await sheet.waitFor();

  type Vault = { items: { metadata: { library_id?: string; cover_image: string } }[] };
  const { items } = await world.callAs<Vault>(account, 'GET', '/api/role/music/list');
  // Two songs were made, but one was published, and that one is recognised by its `library_id`.
  // The `!` relies on publishing having set it.
  const { library_id, cover_image } = items.find(({ metadata }) => metadata.library_id)!.metadata;
  const stranger = await world.createAccount();
  // A stranger must get the title and the very cover that was chosen from the vault.
  expect(await world.callAs(stranger, 'GET', `/api/music-library/${library_id}`)).toMatchObject({
    data: { title: TITLE, cover_image_url: cover_image },
  });
  expect(crashes).toEqual([]);
});

test('the pro form keeps its own chips, guards its language and survives a reload', async () => {
  const world = newWorld();
  // Set before the phone is opened, so that the form already finds the model disabled.
  await world.setCapability('m2', 'manually_disabled');
  const { page, open } = await openPhone({ world, account: await world.createAccount() });
  const model = (name: string) => page.getByRole('radio', { name: `音乐模型${name}` });
  await open('/vesaro-music');
  await page.getByRole('tab', { name: '专业模式' }).click();
  await model('M0').click();
  expect(await model('M2').isDisabled()).toBe(true);

  await page.getByRole('button', { name: '风 格 流 派' }).click();
  await press(page, '自定义');
  await page.getByPlaceholder('输入风格').fill('蒸汽波');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: '描 述 与 语 言' }).click();
  await press(page, '西班牙语 Spanish');
  await model('M1').click();
  await page.getByText('音乐模型M1 不支持西班牙语').waitFor();
  // Refusing must keep Spanish. That is checked after the reload, together with the typed chip,
  // and choosing M1 again must then bring up the same question.
  await press(page, '否');

  await page.reload();
  await page.getByText('主要 蒸汽波').first().waitFor();
  await page.getByText('创作方向 · 西班牙语').waitFor();
  await model('M1').click();
  await press(page, '是');
  await page.getByText('创作方向 · 中文').waitFor();

  await press(page, '新建创作');
  // The dialog's button has the same name as the one that opened it, so the search is limited to
  // the dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: '新建创作' }).click();
  await expect.poll(() => page.getByText('蒸汽波').count()).toBe(0);

  // A typed chip counts even without Enter.
  await page.getByRole('button', { name: '风 格 流 派' }).click();
  await press(page, '自定义');
  await page.getByPlaceholder('输入风格').fill('夜航');
  await page.getByRole('button', { name: '描 述 与 语 言' }).click();
  await page.getByRole('textbox', { name: '创作方向' }).fill('夏夜沿着海岸线开车，想起一位老朋友');
  await page.getByRole('button', { name: /^AI生成音乐/ }).click();
  await page.getByText('主要 夜航').first().waitFor();
});
