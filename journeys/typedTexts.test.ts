/*
 * Checks what becomes of user input when its page reloads, its dialog closes, its request is
 * refused or another device changes the same value. The page does what the user does, while the
 * world prepares data over the API, changes it behind the page's back, injects faults and lists
 * the calls that were made. A fault is set just before the action it should hit, and is released
 * or cleared before the recovery is checked. Within a test the steps build on each other, so their
 * order matters.
 */
import { expect, test } from 'vitest';
import { mvProjectWithStoryboards } from '../testing/mvStoryboards';
import { newWorld, openPhone, press, untilHistoryRests } from './phone';
import { signedInPhone } from './signedInPhone';

test('typed text survives a reload, wherever it is typed', async () => {
  const { page, open, world, account } = await signedInPhone({ reducedMotion: 'reduce' });
  const friend = await world.createAccount();
  const { thread_id } = await world.callAs<{ thread_id: string }>(
    account,
    'POST',
    `/api/social/threads/direct/${friend.profileId}`,
  );
  // A locator looks its element up anew at each use, so this one serves all the paths and still
  // works after a reload.
  const field = page.getByRole('textbox').first();
  // An invitation code takes only capitals.
  const text = 'HALFWRITTEN';

  // An entry without a second element leaves `opener` undefined: its field is on the page itself.
  // The others name the button that opens their dialog, which has to be pressed again after the
  // reload.
  for (const [path, opener] of [
    ['/compose'],
    [`/dm/${thread_id}`],
    ['/circle/create'],
    ['/task-center'],
    ['/role-chat/guardian'],
    ['/cover-studio'],
    ['/ai-mv-video/vidu'],
    ['/ai-mv-video', '新建项目'],
    ['/my', '更改个人资料'],
    ['/simulator', '新建图表'],
  ] as const) {
    await open(path);
    if (opener) await press(page, opener);
    await field.fill(text);
    await page.reload();
    if (opener) {
      // The app first removes the history entry of the closed dialog, which would close the new one.
      await untilHistoryRests(page);
      await press(page, opener);
    }
    // Polls because the draft may be restored after the field has appeared. The path as message
    // tells which entry failed.
    await expect.poll(() => field.inputValue(), { message: path }).toBe(text);
  }

  // Continues in the dialog that the loop's last entry, /simulator, has left open with its
  // restored text. Another entry added after that one would break these steps.
  await press(page, '创建');
  await press(page, '添加点');
  const time = page.getByRole('textbox', { name: /^时间/ });
  await time.fill('30.5');
  await page.reload();
  await untilHistoryRests(page);
  // '创建' isn't pressed again: the created chart is expected to be open after the reload, and only
  // the dialog of the point was closed.
  await press(page, '添加点');
  await expect.poll(() => time.inputValue()).toBe('30.5');
});

test('edits of an MV script and a storyboard survive a reload, until they are discarded', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { projectId, draft } = await mvProjectWithStoryboards(world, account);
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });
  await open(`/ai-mv-video?project=${projectId}`);
  const text = '写到一半的标题';

  for (const [step, { title }, adjust, label] of [
    ['分镜头设计', draft.storyboards[0]!, '修改分镜', '分镜标题'],
    ['创作剧本', draft.generatedScripts[0]!, '调整剧本', '剧本标题'],
  ] as const) {
    // Needed after each reload and each discard. The exact title keeps out buttons that merely
    // contain it, and `first` allows for several buttons with the same title.
    const openItem = async () => {
      await page.getByRole('button', { name: step }).click();
      await page.getByRole('button', { name: title, exact: true }).first().click();
    };
    await openItem();
    await press(page, adjust);
    await page.getByLabel(label).fill(text);
    await page.reload();
    await openItem();
    // `inputValue` waits for the field but not for its value, so the edit must be there as soon as
    // the editor is.
    expect(await page.getByLabel(label).inputValue()).toBe(text);

    // Going back with an unsaved edit leads to a question, and '放弃' drops the edit.
    await press(page, '返回');
    await press(page, '放弃');
    await openItem();
    // The adjust button is back, so the item opens for reading and not in its editor. The next
    // '返回' therefore leads to no question.
    await page.getByRole('button', { name: adjust, exact: true }).waitFor();
    await press(page, '返回');
  }
});

test('picked images survive a reload, and are sent with the text', async () => {
  const { page, open, world } = await signedInPhone({ reducedMotion: 'reduce' });
  await open('/compose');
  // A screenshot of the button gives a real PNG without an image file on disk.
  const buffer = await page.getByText('添加图片').screenshot();
  const image = { name: 'a.png', mimeType: 'image/png', buffer };
  // The same file twice: equal names and contents must still count as two images.
  await page.locator('input[type=file]').setInputFiles([image, image]);
  await page.getByRole('textbox').fill('两张图');
  await press(page, '✧ 梦境');
  // `nth` counts from zero, so this waits for the second preview. Both must be there before the
  // reload.
  await page.getByAltText('上传预览').nth(1).waitFor();
  await page.reload();
  await page.getByAltText('上传预览').nth(1).waitFor();
  await press(page, '发布');
  await page.waitForURL('**/circles');
  const post = (await world.calls()).find(({ path }) => path === '/api/social/posts');
  // An array in `toMatchObject` must have the same length, so `[{}, {}]` asks for exactly two
  // images, whatever their fields are.
  expect(post?.json).toMatchObject({ body: '两张图', media: [{}, {}] });

  await open('/compose');
  // Shows that the form has rendered. Without this wait, the count of zero could come from a page
  // that is still loading.
  await page.getByText('添加图片').waitFor();
  expect(await page.getByAltText('上传预览').count()).toBe(0);
});

test('a name that is refused after its dialog was closed shows again in the dialog', async () => {
  const { page, open, world, account } = await signedInPhone({ reducedMotion: 'reduce' });
  await world.fillVault(account);
  type Songs = { items: { id: string; metadata: { status: string; type?: string; library_id?: string } }[] };
  const { items } = await world.callAs<Songs>(account, 'GET', '/api/role/music/list');
  const song = items.findLast(
    ({ metadata }) => metadata.status === 'saved' && !metadata.type && !metadata.library_id,
  );
  // Creates the work '夜航', which the second case below renames under /my.
  await world.callAs(account, 'POST', '/api/role/music/publish', { item_id: song?.id, title: '夜航' });
  const field = page.getByRole('dialog').getByRole('textbox').first();

  for (const { path, opener, submit, call } of [
    {
      path: '/archive?expand=music',
      async opener() {
        await page
          .getByRole('article', { name: '山谷回声' })
          .getByRole('button', { name: '更多操作' })
          .click();
        await page.getByRole('menuitem', { name: '修改名称' }).click();
      },
      submit: '保存',
      call: '/api/role/music/',
    },
    {
      path: '/my',
      opener: () => press(page, '管理作品：夜航'),
      submit: '保存修改',
      call: '/api/profile-works/',
    },
  ]) {
    await open(path);
    await opener();
    await field.fill('新名字');
    // The refusal is held back until `letGo`, which leaves time to close the dialog while the
    // request is still under way.
    await world.addFault({ method: 'PATCH', path: call, status: 403, held: true, times: 1 });
    // The wait starts before the press, since a request sent earlier than that would be missed.
    const request = page.waitForRequest((sent) => sent.method() === 'PATCH' && sent.url().includes(call));
    await press(page, submit);
    await request;
    // What is typed now would neither be saved nor lead to a question.
    expect(await field.isEditable()).toBe(false);
    await page.keyboard.press('Escape');
    await field.waitFor({ state: 'detached' });
    await world.letGo();
    await page.getByRole('status').filter({ hasText: '失败' }).waitFor();
    await untilHistoryRests(page);
    await opener();
    expect(await field.inputValue(), submit).toBe('新名字');
  }
});

test('an introduction that is being typed stays when another phone saves one, and replaces it only after a question', async () => {
  const { page, open, world, account } = await signedInPhone({ profile: { bio: '原来的介绍' } });
  await open('/my');
  await press(page, '更改个人资料');
  const bio = page.getByLabel('个人介绍');
  await bio.fill('写了很久的介绍');
  await world.updateProfile(account, { bio: '另一部手机的介绍' });
  // The event makes the page read the profile again. The response is awaited from before the
  // event, so a quick one isn't missed.
  await Promise.all([
    page.waitForResponse('**/user_profiles*'),
    page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))),
  ]);
  // The question comes only once the page has the other introduction.
  await page.getByText('另一部手机的介绍').waitFor({ state: 'attached' });
  expect(await bio.inputValue()).toBe('写了很久的介绍');
  // Saving doesn't overwrite the other introduction but asks first. '改用另一份' then puts the other
  // text into the field.
  await press(page, '保存');
  await press(page, '改用另一份');
  await expect.poll(() => bio.inputValue()).toBe('另一部手机的介绍');
});

test('a region that could not be saved never replaces one that another phone has saved since', async () => {
  const { page, open, world, account } = await signedInPhone({
    profile: { region_code: 'GB' },
    reducedMotion: 'reduce',
  });
  const region = page.getByRole('textbox', { name: '地区' });
  const openSettings = async () => {
    await open('/discover-v2');
    for (const name of ['设置', '时区']) await press(page, name);
  };
  await openSettings();
  await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', status: 503 });
  await region.fill('DE');
  await region.press('Enter');
  await page.getByRole('alertdialog', { name: '地区更新失败' }).waitFor();
  await world.clearFaults();
  await world.updateProfile(account, { region_code: 'FR' });
  // Drops the failed request that did carry DE, so the last check sees only what is sent from here
  // on.
  await world.forgetCalls();
  await openSettings();
  await expect.poll(() => region.inputValue()).toBe('FR');
  // Confirming the unchanged FR and closing the dialog give the page two more occasions to send
  // the old DE.
  await region.press('Enter');
  await page.keyboard.press('Escape');
  await region.waitFor({ state: 'detached' });
  // The body is searched as text, so DE is found under whatever key it is sent.
  expect(
    (await world.calls()).filter(
      ({ method, json }) => method === 'PATCH' && JSON.stringify(json).includes('DE'),
    ),
  ).toEqual([]);
});
