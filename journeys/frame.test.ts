/*
 * Tests what surrounds the pages: splash, tabs with their badge, vault button, theme, language,
 * time zone and the switches that operators set. Each test prepares an account or a stored state
 * on the test server, opens a phone on it and judges by the address, the navigation and the
 * requests sent. The history is part of this, as several tests go back and expect a certain page.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { agreedEarlier, newWorld, openPhone, type Phone, pathOf } from './phone';

const tabs = (page: Page) => page.getByRole('navigation').getByRole('button');
const tab = (page: Page, name: string) => tabs(page).filter({ hasText: name });
const shownTheme = (page: Page) =>
  page.evaluate(() => /theme-(aurora|dark|light)/.exec(document.documentElement.className)?.[1]);

/** Opens a URL that the app must refuse, and checks that it leads to `end`. */
async function refusedAt({ page, open }: Phone, path: string, end: string): Promise<void> {
  // Gives the history a known entry to return to. Going back must land here, so the refused
  // address may not stay in the history, where it would redirect the user forward again.
  await open('/guardian');
  await open(path);
  await page.waitForURL(`**${end}`);
  await page.getByRole('main').waitFor();
  await page.goBack();
  await page.waitForURL('**/guardian');
}

const PAUSE_AHEAD_MS = 60_000;
/**
 * Four steps make 2.8 s, when the button is due, and a fifth makes 3.5 s, still short of the 4 s
 * after which the app stops waiting. Much longer steps could jump over that gap.
 */
const CLOCK_STEP_MS = 700;

test('the splash waits for the account', async () => {
  const world = newWorld();
  // The account is created between the two calls, so the first setting is the one in force when
  // its session is issued, and the second applies to later tokens.
  await world.shortenTokens(-60);
  const account = await world.createAccount();
  await world.shortenTokens(3600);
  // Holding this request keeps the account undecided until `letGo`, long enough to press the
  // button meanwhile.
  await world.addFault({ path: '/auth/v1/token', held: true });
  const { page, open, crashes } = await openPhone({ world, account });
  // The button appears after 2.8 s and the app stops waiting after 4 s, so the test controls the clock.
  await page.clock.install();
  // The installed clock keeps running until it is paused, and it can be paused only at a time
  // still to come, hence the minute in advance.
  await page.clock.pauseAt(Date.now() + PAUSE_AHEAD_MS);
  await open('/splash');
  await page.locator('.splash').waitFor();
  const button = page.locator('#sp-cta:not([inert]) button');
  while ((await button.count()) === 0) await page.clock.fastForward(CLOCK_STEP_MS);
  // Sends the event directly, without Playwright's checks that the button is stable and uncovered,
  // as the page's time stands still here.
  await button.dispatchEvent('click');
  await page.getByRole('button', { name: '校准中...' }).waitFor();
  await page.clock.resume();
  await world.letGo();
  await page.waitForURL('**/discover-v2');
  expect(crashes).toEqual([]);
});

test('visitors get from the splash to the sign-in, and back', async () => {
  const { page, open, crashes } = await openPhone({ stored: agreedEarlier });
  await open('/splash');
  await page.getByRole('button', { name: '开 始 探 索' }).click();
  await page.waitForURL('**/auth');
  await page.goBack();
  await page.getByRole('heading', { name: 'VESARO' }).waitFor();
  expect(pathOf(page)).toBe('/splash');
  expect(crashes).toEqual([]);
});

test('from the splash through the tabs and back, with news arriving meanwhile', async () => {
  const world = newWorld();
  const [account, friend] = [await world.createAccount(), await world.createAccount()];
  // The follow happens before the phone is opened and accounts for the 1 on the badge. The message
  // sent later makes it 2 without a reload.
  await world.callAs(friend, 'POST', `/api/social/follows/${account.profileId}`);
  const { page, open, crashes } = await openPhone({ world, account });

  await open('/');
  await page.getByRole('button', { name: '开 始 探 索' }).click();
  await page.waitForURL('**/discover-v2');
  // An exact match is needed, as the name would otherwise also be found in a badge of 10 or more.
  await page.getByRole('img', { name: '我的 1', exact: true }).waitFor();
  expect(await tabs(page).allInnerTexts()).toEqual([
    '灵感',
    '音乐',
    '发现',
    '守护',
    '社区',
    expect.stringMatching('我的'),
  ]);

  const { thread_id } = await world.callAs<{ thread_id: string }>(
    friend,
    'POST',
    `/api/social/threads/direct/${account.profileId}`,
  );
  await world.callAs(friend, 'POST', '/rest/v1/rpc/send_direct_message', {
    p_thread_id: thread_id,
    p_message_type: 'text',
    p_body: '在吗？',
  });
  await page.getByRole('img', { name: '我的 2', exact: true }).waitFor();

  await tab(page, '守护').click();
  await tab(page, '我的').click();
  expect(pathOf(page)).toBe('/my');
  // Each tab click added a history entry, so the way back leads from `/my` over `/guardian` to
  // `/discover-v2`.
  await page.goBack();
  await page.goBack();
  await page.waitForURL('**/discover-v2');
  await expect.poll(() => tab(page, '发现').getAttribute('aria-current')).toBe('page');
  expect(crashes).toEqual([]);
});

test('the vault button can be dragged about, and a tap opens the vault', async () => {
  const { page, open, crashes } = await openPhone({ account: await newWorld().createAccount() });
  await open('/discover-v2');
  const button = page.getByRole('button', { name: '打开创作仓库' });
  const navTop = (await page.getByRole('navigation').boundingBox())!.y;

  // Grabs the button 24 px from its corner, the middle of its 48 px, and moves in four steps so
  // that the page sees a drag and not one jump.
  const drag = async (x: number, y: number) => {
    const { x: left, y: top } = (await button.boundingBox())!;
    await page.mouse.move(left + 24, top + 24);
    await page.mouse.down();
    await page.mouse.move(left + 24 + x, top + 24 + y, { steps: 4 });
    await page.mouse.up();
  };
  await drag(0, 900);
  // 900 px would go far beyond the navigation. The button has to stop 8 px above it, so its top is
  // at `navTop` less its own 48 px and the gap.
  await expect.poll(() => button.boundingBox()).toMatchObject({ y: navTop - 48 - 8 });
  await drag(-900, -200);
  await expect.poll(() => button.boundingBox()).toMatchObject({ x: 8 });
  await page.setViewportSize({ width: 320, height: 600 });
  await expect.poll(() => button.boundingBox()).toMatchObject({ x: 8 });

  // The long drags must not have counted as taps. The 5 px that follow are small enough to be one,
  // and open the vault.
  expect(pathOf(page)).toBe('/discover-v2');
  await drag(5, 5);
  await page.waitForURL('**/archive');
  expect(crashes).toEqual([]);
});

test('the chosen theme persists, except on the pages that are always dark', async () => {
  const { page, open, crashes } = await openPhone({ account: await newWorld().createAccount() });
  await open('/guardian');
  expect(await shownTheme(page)).toBe('dark');
  await page.getByTitle('白金').click();
  expect(await shownTheme(page)).toBe('light');
  await tab(page, '发现').click();
  await expect.poll(() => shownTheme(page)).toBe('dark');
  // Reloaded on a page that shows dark, so the light theme found afterwards must come from the
  // saved choice and not from what was on screen.
  await page.reload();
  await tab(page, '守护').click();
  await expect.poll(() => shownTheme(page)).toBe('light');
  await page.getByTitle('明亮').click();
  expect(await shownTheme(page)).toBe('aurora');
  expect(crashes).toEqual([]);
});

test('a new phone gets the language and time zone of the profile', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  await world.callAs(account, 'PATCH', `/rest/v1/user_profiles?id=eq.${account.profileId}`, {
    preferred_language: 'en',
    timezone_mode: 'manual',
    preferred_timezone: 'America/New_York',
  });
  const { page, open } = await openPhone({ world, account });
  await open('/discover-v2');
  await tab(page, 'Guardian').waitFor();
  // Just the requests of the reload count. By then the phone knows the profile, so those that name
  // a time zone must name New York from the first one on.
  await world.forgetCalls();
  await page.reload();
  await tab(page, 'Guardian').waitFor();
  const calls = await world.calls();
  // Requests without the header contribute nothing to the list.
  const zones = calls.flatMap(({ headers }) => headers['x-client-timezone'] ?? []);
  expect([...new Set(zones)]).toEqual(['America/New_York']);
});

test('operators disable tabs, pages and modules', async () => {
  const world = newWorld();
  const phone = await openPhone({ world, account: await world.createAccount() });
  // Keys in this list are enabled. The two added below are sent as disabled, and the navigation
  // shrinks to four tabs.
  const open = ['app_my', 'app_circles', 'app_guardian', 'app_explore'];
  const data = [...open, 'app_music', 'app_feature_04'].map((key) => ({
    module_key: key,
    is_enabled: open.includes(key),
  }));
  await world.addFault({ path: '/api/feature-toggles', status: 200, body: { data } });

  await phone.open('/guardian');
  await tab(phone.page, '守护').waitFor();
  expect(await tabs(phone.page).allInnerTexts()).toEqual(['探索', '守护', '社区', '我的']);
  // Neither 档案 nor 匹配 is among the four labels above. The navigation shows them on these pages,
  // and 匹配 leads on to `/explore`.
  await phone.open('/soul-archive');
  expect(await tab(phone.page, '档案').getAttribute('aria-current')).toBe('page');
  await phone.open('/match');
  await tab(phone.page, '匹配').click();
  await phone.page.waitForURL('**/explore');

  await refusedAt(phone, '/ai-mv-video/editor/7', '/discover-v2');
  // A refused address below `/memo` leads to that page, while the editor above leads to the
  // discover page.
  await refusedAt(phone, '/memo/time-travel', '/memo');

  // The answer holds the text 'true' and not the boolean, and the app must not take it for
  // permission.
  await world.addFault({ path: '/api/discover/modules/access', status: 200, body: { allowed: 'true' } });
  await refusedAt(phone, '/玄学/bazi-detail', '/discover-v2');
  const asked = (await world.calls()).filter(({ path }) => path === '/api/discover/modules/access');
  // The last question is the one about the page just refused. If none was asked, `at(-1)` gives
  // undefined and the check fails.
  expect(asked.at(-1)?.json).toMatchObject({ module_key: 'm4', surface: 'web' });
  expect(phone.crashes).toEqual([]);
});
