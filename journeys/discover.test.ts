/*
 * Takes a signed-in user through the discover page, its settings, account deletion, app updates
 * and the music page. Most tests follow one pattern: do something, make the server or the phone's
 * shell refuse, delay or cut the next step, and check that the screen returns to what was really
 * saved. Faults without a count last until they are cleared, so several tests clear them before
 * going on. Where a request has to be observed, the wait is set up before the click that causes
 * it.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type PhoneOptions, pathOf, press } from './phone';
import { signedInPhone } from './signedInPhone';

/**
 * The caller's options come last, so a test could still ask for motion.
 */
const stillPhone = (options: PhoneOptions = {}) => signedInPhone({ reducedMotion: 'reduce', ...options });

const firstModule = (page: Page) => page.locator('.dv2-module').first().getAttribute('aria-label');

test('a user pins, stars and comments on a module; refused changes are undone', async () => {
  const { page, open, world, crashes } = await stillPhone();
  // One module's script is lost on purpose. The rest of the test runs beside its error message,
  // which shows that the other modules keep working.
  await page.route('**/MemoDiaryParticle-*.js', (route) => route.abort());
  await open('/discover-v2');
  await page.getByRole('alert').getByText('该模块渲染异常').waitFor();

  const card = page.getByRole('region', { name: '节拍捕手' });
  await card.getByRole('button', { name: '展开 · NOTES' }).click();
  await press(page, '星标');
  await card.getByRole('button', { name: '已星标 1' }).waitFor();

  const preferences = '/rest/v1/discover_module_user_preferences';
  // Waiting starts before the click, as a quick answer could otherwise arrive unnoticed. The
  // method is checked because the same address may also be read.
  const saved = page.waitForResponse(
    (reply) => reply.url().includes(preferences) && reply.request().method() === 'POST',
  );
  await press(page, '置顶');
  await saved;
  expect(await firstModule(page)).toBe('节拍捕手');

  // The fault names no method, so it isn't limited to the write. The console line awaited below
  // shows that restoring the pinned state failed too, and the module must still end up first.
  await world.addFault({ path: preferences, status: 403 });
  const reread = page.waitForEvent('console', (line) =>
    line.text().includes('Failed to restore pinned state'),
  );
  await press(page, '置顶');
  await reread;
  await expect.poll(() => firstModule(page)).toBe('节拍捕手');

  const comment = `好玩 ${world.name}`;
  // Refuses a single attempt. The text has to be back in the box afterwards, because the second
  // click sends it without typing it again.
  await world.addFault({ method: 'POST', path: '/rest/v1/thread_comments', status: 403, times: 1 });
  await press(page, '留下你的评论…');
  await page.getByRole('textbox').fill(comment);
  await press(page, '发送');
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe(comment);
  await press(page, '发送');
  await card.getByRole('article').getByText(comment).waitFor();

  await card.getByRole('button', { name: '节拍捕手', exact: true }).click();
  await page.waitForURL('**/beat-catcher');
  expect(crashes).toEqual([]);
});

test('the settings change zone, region and language, bind an invitation and sign out', async () => {
  const { page, open, world } = await stillPhone();
  // The invitation has to come from somebody else, so a second account in the same world supplies
  // the code through its own task overview.
  const inviter = await world.createAccount();
  const { chains } = await world.callAs<{ chains: { invite_code: string }[] }>(
    inviter,
    'GET',
    '/api/tasks/overview',
  );
  await open('/discover-v2?about=privacy');
  await page.locator('.markdown-text p').first().waitFor();
  // The parameter opens the policy and then has to leave the address.
  await expect.poll(() => new URL(page.url()).search).toBe('');
  await press(page, '关闭');

  await press(page, '设置');
  await press(page, '邀请码');
  const code = page.getByRole('textbox', { name: '邀请码' });
  // Imitates a code pasted from a message: in lower case, with a label before it and a full stop
  // after it. Another full stop is then typed one place to the left of the caret. The binding has
  // to succeed in spite of all this.
  await code.fill(`邀请码：${chains[0]!.invite_code.toLowerCase()}。`);
  await code.press('ArrowLeft');
  await code.pressSequentially('。');
  await press(page, '确认绑定');
  await page.getByText('邀请码绑定成功').waitFor();
  await page.keyboard.press('Escape');

  await press(page, '时区');
  await page.getByText('手动指定').click();
  await page.getByLabel('选择时区').selectOption('Europe/London');
  const region = page.getByRole('textbox', { name: '地区' });
  // Choosing London fills in the region, GB, which the next steps overwrite.
  await expect.poll(() => region.inputValue()).toBe('GB');
  // Two letters are not enough: `zz` has the form of a region code and must still be refused.
  await region.fill('zz');
  await region.press('Enter');
  await page.getByRole('alertdialog', { name: '地区代码无效' }).getByRole('button').click();

  await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', status: 503 });
  await region.fill('DE');
  // Closing with Escape, without Enter, has to save the region as well, or the failure would not
  // be reported.
  await page.keyboard.press('Escape');
  await page.getByRole('alertdialog', { name: '地区更新失败' }).getByRole('button').click();
  await world.clearFaults();
  await press(page, '设置');
  await press(page, '时区');
  // The refused region is still in the field when the settings are reopened, so the user need not
  // type it again.
  expect(await region.inputValue()).toBe('DE');

  await page.getByRole('button', { name: '语言切换' }).click();
  await press(page, '退出登入');
  await page.locator('#sp-cta').waitFor();
  expect(pathOf(page)).toBe('/splash');
});

test('an account is deleted only with its password, and leaves nothing on the phone', async () => {
  // `vm_params` is planted here so that the end of the test can check that it was removed along
  // with the session.
  const { page, open, account, world } = await stillPhone({ stored: { vm_params: '{}' } });
  // Once the account is gone, any other request would sign the user out and close the form.
  await page.route('**/api/tasks/overview', (route) => route.abort());
  await open('/discover-v2');
  for (const name of ['设置', '账户与安全', '用户注销']) await press(page, name);
  // Fills in the whole form for each attempt. `check` leaves a ticked box as it is, so it doesn't
  // matter whether the form was reset in between.
  const submitWith = async (password: string) => {
    await page.getByLabel('当前登录密码').fill(password);
    await page.getByRole('checkbox').check();
    await press(page, '验证并注销');
  };

  await submitWith('not-the-password');
  await page.getByText('密码不正确，请重新输入').waitFor();
  // A status of 200 is not enough: with `ok: false` the deletion must be reported as unfinished.
  await world.addFault({
    path: '/api/account-deletion/submit',
    status: 200,
    body: { ok: false, code: 'odd' },
    times: 1,
  });
  await submitWith(account.password);
  await page.getByText('注销未完成').waitFor();

  // The answer to the deletion is lost, and so is the next request about the user, which leaves
  // the app without proof either way. It has to say that the deletion is unfinished and keep the
  // form, so that one more attempt can complete it.
  await world.addFault({ path: '/api/account-deletion/submit', cut: 'answer', times: 1 });
  await world.addFault({ path: '/auth/v1/user', cut: true, times: 1 });
  await submitWith(account.password);
  await page.getByText('注销未完成').waitFor();
  await submitWith(account.password);
  await page.locator('#sp-cta').waitFor();
  expect(pathOf(page)).toBe('/splash');
  // A removed entry reads as undefined and is filtered out, so the list is empty once both are
  // gone.
  expect(
    await page.evaluate(() => [localStorage.vm_params, localStorage['vesaro-app-auth']].filter(Boolean)),
  ).toEqual([]);
  // Looks past the phone: the server itself must now reject the account's session.
  await expect(world.callAs(account, 'GET', '/api/tasks/overview')).rejects.toThrow('401');
});

test('a swipe over an interactive showcase scrolls the page, and does nothing else', async () => {
  const { page, open } = await stillPhone();
  // Runs before the app's own scripts, so no vibration can escape the record. `push` returns the
  // new length, which is at least 1, so the replacement returns true as a successful `vibrate`
  // does.
  await page.addInitScript(() => {
    const pulses: unknown[] = [];
    Object.assign(window, { pulses });
    navigator.vibrate = (pattern) => pulses.push(pattern) > 0;
  });
  await page.clock.install();
  await open('/discover-v2');
  // Playwright's touchscreen offers taps but no swipes, so the touches go through the DevTools
  // protocol, which also accepts a time for each of them.
  const devTools = await page.context().newCDPSession(page);
  const touch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    timestamp: number,
    ...touchPoints: { x: number; y: number }[]
  ) => devTools.send('Input.dispatchTouchEvent', { type, timestamp, touchPoints });
  const place = () => page.locator('.dv2-page').evaluate(({ scrollTop }) => scrollTop);
  for (const name of [
    'DOZI时匣',
    '16型人格',
    'BAZI 排盘',
    'AI音乐创作',
    '节拍捕手',
    '显影·生图',
    'MV视频创作',
  ]) {
    const showcase = page.getByRole('region', { name }).locator('.dv2-canvas-area');
    await showcase.evaluate((area) => area.scrollIntoView({ block: 'center' }));
    await showcase.locator('.dv2-touch, canvas').first().waitFor();
    const { x, y, width, height } = (await showcase.boundingBox())!;
    // Read after the showcase was scrolled into view, so that this scrolling doesn't count as the
    // effect of the swipe.
    const before = await place();
    // Subtracting `dy` moves the finger up from the centre of the showcase, which scrolls the page
    // down and makes `scrollTop` grow.
    const at = (dy: number) => ({ x: x + width / 2, y: y + height / 2 - dy });
    // However slow the machine is, the finger doesn't rest long enough for a hold.
    await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 10_000);
    // The finger rests before it is lifted, or the page would glide on while the next showcase is located.
    const [begin, rest, end] = [0.3, 0.2, 0].map((secondsAgo) => Date.now() / 1000 - secondsAgo);
    await touch('touchStart', begin!, at(0));
    // The three moves share one time: 100 px in the 0.1 s after the touch began, then 0.2 s of
    // rest before the finger is lifted.
    for (const dy of [20, 60, 100]) await touch('touchMove', rest!, at(dy));
    await touch('touchEnd', end!);
    // The page's time has to run again before the next round, which pauses it at a point 10 s
    // ahead.
    await page.clock.resume();
    await expect.poll(place, { message: name }).toBeGreaterThan(before);
  }
  // One recorded vibration would mean that a showcase took a swipe for a gesture of its own.
  expect(await page.evaluate(() => (window as unknown as { pulses: unknown[] }).pulses)).toEqual([]);
});

test('an old app is offered its update; a postponed one comes back on request, and a forced one stays', async () => {
  const { page, open, world } = await stillPhone({
    shell: { 'App.getInfo': { gives: { version: 'V1.3.0', build: '130' } } },
  });
  await open('/discover-v2');
  const offer = page.getByRole('dialog', { name: '发现新版本' });
  await offer.getByText('1.4.0 · build 140').waitFor();
  await press(page, '稍后更新');

  for (const name of ['设置', '关于 VESARO', '版本更新']) await press(page, name);
  await page.getByText('v1.3.0 · build 130').waitFor();
  const forced = {
    has_update: true,
    force_update: true,
    request_authenticated: true,
    latest_version: '1.4.0',
  };
  await world.addFault({
    path: '/api/app/version',
    status: 200,
    body: { ...forced, download_url: 'https://a.invalid/' },
  });
  await press(page, '检查更新');
  await press(page, '立即更新');
  await expect.poll(() => page.evaluate(() => phoneShell.calls('Browser.open'))).toHaveLength(1);
  // Escape must not close a forced update. The exact list below also shows that the button for
  // postponing is gone.
  await page.keyboard.press('Escape');
  expect(await offer.getByRole('button').allTextContents()).toEqual(['立即更新']);
});

test('a web bundle is installed from the update dialog only with a valid signature', async () => {
  const { page, open, world, account } = await stillPhone({
    shell: {
      'CapacitorUpdater.current': { gives: { bundle: { id: 'earlier', version: '1.3.9' } } },
      'VesaroAppUpdateSignature.verify': { refuses: 'no key fits' },
    },
  });
  const key = await world.callAs<{ key_id: string; algorithm: string }>(
    account,
    'GET',
    '/api/app/publisher-key',
  );
  // The verdict repeats the algorithm and key id that the server publishes, so it describes the
  // key that the app can ask for.
  const verdict = { valid: true, algorithm: key.algorithm, keyId: key.key_id };
  const calls = (call: string) => page.evaluate((name) => phoneShell.calls(name), call);

  await open('/discover-v2');
  await page.getByText('最新 Web 版本').waitFor();
  await press(page, '立即更新');
  // The shell refuses this first signature. Waiting for the call makes sure that the refusal comes
  // before the better answer is set.
  await expect.poll(() => calls('VesaroAppUpdateSignature.verify')).toHaveLength(1);

  await page.evaluate((gives) => phoneShell.answer('VesaroAppUpdateSignature.verify', { gives }), verdict);
  await press(page, '立即更新');
  // The list covers both attempts, so its single entry shows that the refused one installed
  // nothing.
  await expect.poll(() => calls('CapacitorUpdater.set')).toEqual([{ id: 'bundle-1' }]);
  // `toMatchObject` also compares the length of an array, so the two attempts together may
  // download just one bundle.
  expect(await calls('CapacitorUpdater.download')).toMatchObject([{ version: '1.4.0' }]);
});

test('the music page is found again as it was left', async () => {
  const { page, open, world } = await stillPhone();
  // This chart's answer is held back from the start, so that it can arrive late at the end of the
  // test.
  await world.addFault({ path: '/api/music-charts/placement/music/weekly_tracks', held: true });
  await open('/music-mv');
  await press(page, '总榜');
  await press(page, '下一页');
  await page.locator('.insp-track-rank').getByText('16').waitFor();
  const scroller = page.locator('.insp-content');
  const scrollTop = () => scroller.evaluate((element) => element.scrollTop);
  // The listener is added before scrolling, and the promise resolves with the scroll event.
  // Leaving the page earlier could lose the position before the app had heard of it.
  await scroller.evaluate(
    (element) =>
      new Promise((resolve) => {
        element.addEventListener('scroll', resolve, { once: true });
        element.scrollTo(0, 200);
      }),
  );
  await page.locator('.nav-item', { hasText: '灵感' }).click();
  // The old page has to be gone first, or the checks below could find it instead of the one built
  // on return.
  await scroller.waitFor({ state: 'detached' });
  await page.locator('.nav-item', { hasText: '音乐' }).click();
  await page.locator('.insp-track-rank').getByText('16').waitFor();
  await page.getByRole('button', { name: '总榜', pressed: true }).waitFor();
  // Not exactly 200: the chart may have changed.
  await expect.poll(scrollTop).toBeGreaterThan(0);

  // A chart that arrives late doesn't take the page back there.
  await press(page, '新榜');
  // The new chart is still held back here, so the page must go to the top before there is anything
  // to show.
  await expect.poll(scrollTop).toBe(0);
  await world.letGo();
  await page.locator('.insp-track-rank').getByText('01').waitFor();
  // Read once and without a poll, just after the late chart has appeared, so that a jump back to
  // the old position is not waited out.
  expect(await scrollTop()).toBe(0);
});

test('the music page turns its chart, keeps a like, undoes a refused one and plays the hot 30', async () => {
  const { page, open, world, crashes } = await stillPhone();
  await open('/music-mv?guide=firepower');
  await press(page, '知道了');
  await press(page, '下一页');
  await page.locator('.insp-track-rank').getByText('16').waitFor();
  // The chart was on its second page, which has rank 16. Another chart has to start at rank 01
  // again.
  await press(page, '总榜');
  await page.locator('.insp-track-rank').getByText('01').waitFor();

  const hearts = page.locator('.insp-track-like');
  const likedCount = () => hearts.and(page.locator('[aria-pressed="true"]')).count();
  // The first like has to be finished before the fault is added, or the fault could hit it instead
  // of the second one.
  const mirrored = page.waitForResponse('**/api/profile-works/interactions');
  await hearts.first().click();
  await mirrored;
  await world.addFault({ path: '/api/music-library/*/like', status: 500 });
  // After the refused like the app sends a DELETE. The hearts are counted once that is answered,
  // and the first like alone should remain.
  const undone = page.waitForResponse((reply) => reply.request().method() === 'DELETE');
  await hearts.nth(1).click();
  await undone;
  await expect.poll(likedCount).toBe(1);

  await world.clearFaults();
  await world.forgetCalls();
  // With the first request held, the heart is switched on and off again before the server has
  // answered. The button must follow each click at once.
  await world.addFault({ method: 'POST', path: '/api/role/playlist/*/songs', held: true });
  for (const state of ['true', 'false']) {
    await hearts.nth(2).click();
    await expect.poll(() => hearts.nth(2).getAttribute('aria-pressed')).toBe(state);
  }
  await world.letGo();
  // The order matters: a DELETE that overtook the POST would leave the song in the playlist
  // although the heart is off. Earlier calls were forgotten above, so the list has to be exactly
  // these two.
  await expect
    .poll(async () =>
      (await world.calls()).filter(({ path }) => path.includes('/songs')).map(({ method }) => method),
    )
    .toEqual(['POST', 'DELETE']);
  await expect.poll(likedCount).toBe(1);

  await press(page, '一键播放热门');
  await page.getByText('热门30').first().waitFor();
  expect(crashes).toEqual([]);
});
