/*
 * Checks that dialogs, sheets and other layers close one at a time on the back button, and that
 * closing them disturbs neither navigation nor unsaved text. The same journey runs with the
 * browser's history and with the shell's back event, chosen by name from one table. After a
 * browser step the tests wait for the history entry to tell whether layers remain, so the caller
 * must say which it expects. Further tests cover a closing layer during a page load, pages opened
 * by URL, and changes refused after their dialog is gone.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { newWorld, openPhone, pathOf, press, says, untilHistoryRests } from './phone';
import { signedInPhone } from './signedInPhone';
import { navigate } from './tour/visit';

/**
 * The exact name matters because layers are stacked, and a looser match could find another dialog.
 */
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });
const closed = (page: Page, name: string) => dialog(page, name).waitFor({ state: 'detached' });

/**
 * Waits until the app has handled the browser's back button: it keeps a history entry as long as layers are
 * left open.
 */
const goBack = {
  async browser(page: Page, isLayerLeft: boolean): Promise<void> {
    await page.goBack();
    // An entry without state counts as having no layer. A wrong expectation never becomes true and
    // ends in a timeout.
    await page.waitForFunction((isLeft) => Boolean(history.state?.layerSentinel) === isLeft, isLayerLeft);
  },
  shell: (page: Page) =>
    page.evaluate(async () => {
      // A layer hears the button only once its effects have run, a moment after it has appeared.
      await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 }));
      // Takes no notice of whether a layer is left; the waits after each step have to show that.
      await phoneShell.fire('App.backButton', { canGoBack: true });
    }),
};

it.each(['browser', 'shell'] as const)('goes back layer by layer in the %s', async (place) => {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  await world.callAs(account, 'POST', '/api/mv-video/projects', { name: '夜行', description: '一路向北' });
  await world.callAs(account, 'PUT', `/api/creative-vault/memo/${crypto.randomUUID()}`, {
    module: 'diary',
    title: '湖边',
    content: '风停了',
    metadata: {},
  });
  // An empty object asks for a phone with a shell, undefined for a plain browser.
  const shell = place === 'shell' ? {} : undefined;
  const { page, open, crashes } = await openPhone({ world, account, shell, reducedMotion: 'reduce' });
  const back = (isLayerLeft = false) => goBack[place](page, isLayerLeft);

  await open('/discover-v2');
  await press(page, '设置');
  await dialog(page, '设置').waitFor();
  await back();
  await closed(page, '设置');

  await page.locator('.dv2-compact').click();
  await page.getByRole('button', { name: /音乐仓库/ }).click();
  await page.getByRole('article', { name: '山谷回声' }).locator('.song-card-texts').click();
  const sheet = page.getByRole('dialog', { name: '山谷回声' });
  await sheet.waitFor();
  // The vault stays open beneath the sheet, so a layer is left. Without that argument, the browser
  // variant would wait for an entry without one.
  await back(true);
  await sheet.waitFor({ state: 'detached' });

  await page.getByRole('article', { name: '山谷回声' }).getByRole('button', { name: '播放' }).click();
  await press(page, '变形为列表');
  await page.getByTitle('进入全屏播放').click();
  await page.getByRole('dialog', { name: '全屏音乐播放器' }).waitFor();
  // Player, panel and vault lie on one another: two steps leave a layer behind, and the third
  // leaves none.
  await back(true);
  await page.getByTitle('进入全屏播放').waitFor();
  await back(true);
  await page.getByTitle('进入全屏播放').waitFor({ state: 'detached' });
  await dialog(page, '创作仓库').waitFor();
  await back();
  await closed(page, '创作仓库');
  expect(pathOf(page)).toBe('/discover-v2');

  await open('/archive?expand=diary');
  await page.locator('.vault-memo-card').click();
  await press(page, '编辑');
  await page.getByRole('textbox', { name: '编辑' }).fill('风又起了');
  await back(true);
  // The first step leaves the text field, the second tries to leave the memo and brings up the
  // question. The draft must outlast both.
  await back(true);
  await press(page, '继续编辑');
  await press(page, '编辑');
  expect(await page.getByRole('textbox', { name: '编辑' }).inputValue()).toBe('风又起了');

  await open('/ai-mv-video');
  await press(page, '夜行');
  await page.getByRole('heading', { name: '已创建项目' }).waitFor({ state: 'detached' });
  await back();
  await page.getByRole('heading', { name: '已创建项目' }).waitFor();
  // The project was open under the same path, so only the heading tells that it has closed.
  expect(pathOf(page)).toBe('/ai-mv-video');

  await press(page, '新建项目');
  await page.getByRole('dialog').waitFor();
  // The browser keeps the history entry over a reload, but the dialog is gone. The next step back
  // must leave the page at once instead of being spent on the vanished layer.
  await page.reload();
  await page.getByRole('heading', { name: '已创建项目' }).waitFor();
  await untilHistoryRests(page);
  await back();
  await expect.poll(() => pathOf(page)).toBe('/archive');

  await open('/my');
  await navigate(page, '/compose');
  // Any field with a placeholder will do; the last one is filled so that there is something to
  // lose.
  await page.getByPlaceholder(/./).last().fill('写到一半');
  await back(true);
  await press(page, '继续编辑');
  await back(true);
  await press(page, '放弃');
  await expect.poll(() => pathOf(page)).toBe('/my');
  expect(crashes).toEqual([]);
});

it('opens another document while a layer is closing', async () => {
  const { page, open } = await signedInPhone();
  await open('/discover-v2');
  await press(page, '设置');
  const closed = page.waitForRequest('**/closed.txt');
  // Holds the new document back until the page has signalled, so that the layer closes while the
  // navigation is still pending.
  await page.route('**/my', async (route) => {
    await closed;
    await route.continue();
  });
  await dialog(page, '设置')
    .getByRole('button', { name: '关闭' })
    .evaluate((close: HTMLElement) => {
      // The old page goes on running until the new document answers. The click therefore starts
      // the closing in the middle of the load, and the signal follows after the next frame. If
      // closing cancelled the load, waitForURL below would time out.
      location.assign('/my');
      close.click();
      requestAnimationFrame(() => setTimeout(() => fetch('/closed.txt')));
    });
  await page.waitForURL('**/my');
});

it('leads back from a page that was opened by its URL', async () => {
  const { page, open, world, account } = await signedInPhone();
  // Without songs in the vault, the studio would open with a tour.
  await world.fillVault(account);
  // The same tab is used throughout, so the earlier pages are in its history. Audio lab, for
  // example, is opened after /discover-v2 yet must lead to /music-studio: the target belongs to
  // the page, not to the previous entry.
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

it('closes a dialog before its change is answered, and reports a refusal afterwards', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });

  async function changeName(): Promise<void> {
    const field = page.getByRole('dialog').last().getByRole('textbox').first();
    await field.fill('另一个名字');
    const refusal = { status: 409, body: { detail: '系统繁忙' } };
    // The broad path lets one fault serve both the song's and the profile's change. It is used up
    // after one request, so each call sets its own.
    await world.addFault({ method: 'PATCH', path: '/', held: true, times: 1, ...refusal });
    await press(page, '保存');
    await page.keyboard.press('Escape');
    await field.waitFor({ state: 'detached' });
    // Starts looking for the message before the answer is released, so that a brief notice isn't
    // missed.
    await Promise.all([says(page, '系统繁忙'), world.letGo()]);
  }

  await open('/archive?expand=music');
  const song = page.getByRole('article', { name: '山谷回声', exact: true });
  await song.getByRole('button', { name: '更多操作' }).click();
  await song.getByRole('menuitem', { name: '修改名称' }).click();
  await changeName();

  await open('/my');
  await press(page, '更改个人资料');
  await changeName();
});
