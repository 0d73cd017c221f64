import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { createBelongings, SECRET } from '../cloud/access/belongings';
import type { CloudWorld, TestAccount } from '../cloud/controls/client';
import { openCloud } from '../cloud/fixture';
import { newWorld, openPhone, press } from './phone';
import { fillAccount, newcomerContent } from './tour/accounts';
import { actorOf } from './tour/content/actor';
import { addImages } from './tour/content/creations';
import { appStops, type Stop } from './tour/stops';
import { navigate, visit } from './tour/visit';

/** The test visits all pages twice. */
const TIMEOUT_MS = 900_000;

/** Part of everything that the first account types, and of the names of its private items. */
const MARK = '只写给自己看的一句悄悄话';
/** Private texts of an account with content: a memo, a message, a song, a stem group and an MV project. */
const PRIVATE_TEXTS = [MARK, '涨潮以前', '浴室', '雨停之前', '海边的下午', '末班车上的重逢'];
const DEVICE_SETTINGS = ['i18n_lang', 'vesaro-app-theme', 'vesaro_privacy_consent_v1'];

async function signIn(page: Page, { email, password }: TestAccount): Promise<void> {
  await navigate(page, '/auth');
  await press(page, '使用密码或邮箱登录、注册');
  await page.getByLabel('手机号 / 邮箱').fill(email!);
  await page.getByLabel('PASSWORD').fill(password);
  await page.getByRole('checkbox').check();
  await press(page, '登 录');
  await page.waitForURL('**/discover-v2');
}

async function openSettings(page: Page, ...entries: string[]): Promise<void> {
  await navigate(page, '/discover-v2');
  for (const name of ['设置', ...entries]) await press(page, name);
}

async function signOut(page: Page): Promise<void> {
  await openSettings(page, '退出登录');
  await page.waitForURL('**/splash');
}

async function playOwnSong(page: Page): Promise<void> {
  await navigate(page, '/archive?expand=music');
  const card = page.getByRole('article', { name: MARK }).first();
  await card.getByRole('button', { name: '播放' }).click();
  await card.getByRole('button', { name: '暂停' }).waitFor();
}

async function addMarkedThings(world: CloudWorld, account: TestAccount): Promise<void> {
  const { get, patch, post } = actorOf(world, account);
  const { items } = await get<{ items: { id: string; title: string }[] }>('/api/role/music/list');
  const song = items.find(({ title }) => title === '写给夏天的信')!;
  await patch(`/api/role/music/${song.id}/title`, { title: MARK });
  const { playlist } = await post<{ playlist: { id: string } }>('/api/role/playlist/create', { name: MARK });
  await post(`/api/role/playlist/${playlist.id}/songs`, { vault_item_ids: [song.id] });
}

const chat = async (page: Page) => {
  await press(page, '发送');
  await page.locator('[role=log][aria-busy=false]').getByText(MARK).first().waitFor();
};

/** What the test does on a page after filling in its fields, by the name of the stop. */
const ACTIVITIES: Record<string, (page: Page) => Promise<unknown>> = {
  'role-chat': chat,
  async simulator(page) {
    for (const name of ['新建图表', '创建']) await press(page, name);
  },
  async 'mbti-test'(page) {
    const frame = page.frameLocator('iframe');
    await frame.getByRole('button', { name: '免费测试' }).tap();
    await frame.locator('body').press('3');
    await page.waitForFunction(() => localStorage.getItem('mbti_short_state_v4'));
  },
  async 'music-generation'(page) {
    await page.getByText('纯音乐', { exact: true }).first().click();
    await press(page, '流行 Pop');
    await page.getByRole('button', { name: /^AI生成音乐/ }).click();
    await page.getByRole('button', { name: '取消任务' }).first().waitFor();
  },
  async 'audio-lab'(page) {
    await press(page, '从音乐仓库选取');
    await page.getByRole('dialog').getByText(MARK).click();
    await page.getByRole('region', { name: MARK }).waitFor();
  },
  async 'develop-image'(page) {
    await page.getByRole('button', { name: /AI生成图片/ }).click();
    await page.getByRole('heading', { name: '正在显影' }).waitFor();
  },
};

/**
 * The app's polls for these jobs are never answered, so the jobs are still running when the user signs out.
 */
const JOB_READS = /\/api\/role\/(music\/jobs|image\/tasks)\/[\da-f-]{36}$/;

async function use(page: Page, stop: Stop): Promise<void> {
  await visit(page, stop);
  const fields = page.locator(
    '#root:not([inert]) :is(textarea, input[type=text], input:not([type])):read-write',
  );
  for (const input of await fields.filter({ visible: true }).all()) await input.fill(MARK);
  await ACTIVITIES[stop.name]?.(page);
}

/**
 * Everything that the page contains: texts, attributes, field values, and what it reports to the system's
 * media player.
 */
async function shownBy(page: Page): Promise<string> {
  const texts = page.frames().map((frame) =>
    frame.evaluate(() => {
      const values = [...document.querySelectorAll('input, textarea')].map((input) =>
        Reflect.get(input, 'value'),
      );
      return [document.body.innerHTML, navigator.mediaSession.metadata?.title, ...values].join();
    }),
  );
  return (await Promise.all(texts)).join();
}

const storesOf = (page: Page) =>
  page.evaluate(async () => ({
    local: Object.keys(localStorage).sort(),
    session: Object.keys(sessionStorage),
    databases: (await indexedDB.databases()).map(({ name }) => name),
    caches: await caches.keys(),
    cookies: document.cookie,
  }));

/** The keys of the player's stored queues, of which each account has its own. */
const keysOfQueues = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string[]>((resolve, reject) => {
        const opening = indexedDB.open('vesaro-player-queues');
        opening.onerror = () => reject(opening.error);
        opening.onsuccess = () => {
          const reading = opening.result.transaction('queues').objectStore('queues').getAllKeys();
          reading.onsuccess = () => resolve(reading.result.map(String));
        };
      }),
  );

test(
  'an account that used every page leaves no data to the next one, and its deletion only device settings',
  async () => {
    const world = newWorld();
    const [first, second] = await Promise.all([world.createAccount(), world.createAccount()]);
    const content = await fillAccount(world, first);
    await addMarkedThings(world, first);
    const { page, open, crashes } = await openPhone({
      world,
      account: first,
      stored: { i18n_lang: 'zh-CN', 'vesaro-app-theme': 'dark' },
      deviceScaleFactor: 1,
      reducedMotion: 'reduce',
    });
    await page.route(JOB_READS, () => {});
    await open('/discover-v2');
    for (const stop of appStops(content)) await use(page, stop);
    await playOwnSong(page);
    await signOut(page);

    const traces = [
      ...PRIVATE_TEXTS,
      first.email!,
      first.session.user.id,
      content.mvProjectId,
      content.threadId,
    ];
    const tracesIn = (text: string) => traces.filter((trace) => text.includes(trace));
    const requests: string[] = [];
    page.on('request', (request) => {
      requests.push(
        [decodeURI(request.url()), request.postData(), request.headers().authorization].join(' '),
      );
    });
    await signIn(page, second);
    for (const stop of appStops(await newcomerContent(world, second))) {
      await visit(page, stop);
      expect.soft(tracesIn(await shownBy(page)), stop.name).toEqual([]);
    }
    expect.soft(await page.evaluate(() => localStorage.getItem('mbti_short_state_v4'))).toBeNull();
    await navigate(page, '/music-mv');
    await page.getByRole('button', { name: '展开音乐播放器' }).tap();
    for (const name of ['变形为列表', '试听']) await press(page, name);
    expect.soft(tracesIn(await shownBy(page)), 'player').toEqual([]);
    traces.push(first.session.access_token);
    expect
      .soft(
        requests.filter((request) => tracesIn(request).length > 0 || JOB_READS.test(request.split(' ')[0]!)),
      )
      .toEqual([]);

    // What couldn't be saved is kept until the first account signs in again.
    await signOut(page);
    await signIn(page, first);
    await navigate(page, '/simulator');
    await expect.poll(() => page.locator('.life-card').count()).toBe(2);

    await playOwnSong(page);
    await world.advanceClock(60_000);
    const session = JSON.parse(await page.evaluate(() => localStorage['vesaro-app-auth']));
    await world.callAs({ ...first, session }, 'POST', '/rest/v1/rpc/dissolve_circle', {
      p_circle_id: content.circleId,
    });
    await openSettings(page, '账户与安全', '用户注销');
    await page.getByLabel('当前登录密码').fill(first.password);
    await page.getByRole('checkbox').check();
    // An app with a signed-out user would store its own data, so its calls are never answered, and an empty
    // page replaces it at the restart.
    await page.route(/\/(api|rest)\/(?!account-deletion)/, () => {});
    await page.route('**/splash', (route) => route.fulfill({ contentType: 'text/html', body: 'Restarted' }));
    await press(page, '验证并注销');
    await page.getByText('Restarted').waitFor();
    const stores = await storesOf(page);
    const isOfSecond = (name: string) =>
      name.includes(second.session.user.id) || name.includes(second.profileId);
    expect({ ...stores, local: stores.local.filter((name) => !isOfSecond(name)) }).toEqual({
      local: DEVICE_SETTINGS,
      session: [],
      databases: ['vesaro-player-queues'],
      caches: [],
      cookies: '',
    });
    expect((await keysOfQueues(page)).filter((key) => !isOfSecond(key))).toEqual([]);
    expect(crashes).toEqual([]);
  },
  TIMEOUT_MS,
);

test('going back does not show the next account a private work of the first', async () => {
  const world = newWorld();
  const [first, second] = await Promise.all([world.createAccount(), world.createAccount()]);
  const owner = actorOf(world, first);
  const { imageWorkId } = await addImages(owner);
  await owner.patch(`/api/profile-works/${imageWorkId}/manage`, { title: MARK, visibility: 'private' });
  const { page, open } = await openPhone({ world, account: first, stored: { i18n_lang: 'zh-CN' } });
  await open('/my');
  await page.locator('.work-card-action').click();
  await page.locator('.work-gallery').waitFor();
  const workEntry = await page.evaluate(() => history.length);

  await signOut(page);
  await signIn(page, second);
  await page.evaluate((entry) => history.go(entry - history.length), workEntry);
  await page.getByText('图片作品不存在或暂不可见').waitFor();
  expect(await shownBy(page)).not.toContain(MARK);
});

test('of a deleted account, the server keeps only what the preview listed', async () => {
  const { world, db, close } = await openCloud();
  onTestFinished(close);
  const account = await world.createAccount();
  const { get, post } = actorOf(world, account);
  await fillAccount(world, account);
  await createBelongings(db, account, await world.createAccount());
  await db.query("update jobs set status = 'cancelled' where status = 'running'");
  for (const { id } of await db.query('select id from circles where creator_id = $1', [account.profileId])) {
    await post('/rest/v1/rpc/dissolve_circle', { p_circle_id: id });
  }

  const { data: preview } = await get<{ data: { retained: object } }>('/api/account-deletion/preview');
  const grant = await post<object>('/api/account-deletion/verify-password', { password: account.password });
  await post('/api/account-deletion/submit', grant);

  const tables = await db.query<{ name: string }>(
    "select oid::regclass::text as name from pg_class where relkind = 'r' and relnamespace::regnamespace::text !~ '^pg_|^information_schema$'",
  );
  async function rowsWith(...texts: string[]) {
    const counts: Record<string, number> = {};
    for (const { name } of tables) {
      const rows = await db.query(`select from ${name} stored where stored::text ~ $1`, [texts.join('|')]);
      if (rows.length > 0) counts[name] = rows.length;
    }
    return counts;
  }
  // The emptied profile is kept as the author of the public content.
  expect
    .soft(await rowsWith(account.profileId, account.session.user.id, account.email!))
    .toEqual({ ...preview.retained, user_profiles: 1 });
  // A friend wrote this message, and its thread's preview contains it.
  expect(await rowsWith(SECRET)).toEqual({ chat_messages: 1, chat_threads: 1 });
});
