/*
 * Takes the music player through a user's journeys in a phone page, with a new world and account
 * for each test. What a journey needs, such as songs or a published work, is stored through the
 * API before the page opens; from then on the tests use buttons, text fields and finger drags.
 * Player and page below must agree, so several checks act on one and read the other. The page
 * reacts in its own time, which is why sizes, counts and button states are polled instead of being
 * read once.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { people } from '../cloud/seed/people';
import { newWorld, openPhone, press } from './phone';

const CHART = '/api/music-charts/placement/music/overall_tracks';
const TITLE = '海风信号';

/** A real touch, which the browser might interpret as scrolling. */
async function dragByFinger(handle: Locator, dx: number, dy: number): Promise<void> {
  // Playwright's own touchscreen can only tap, so the drag is sent as raw DevTools events. These
  // sessions exist only in Chromium.
  const screen = await handle.page().context().newCDPSession(handle.page());
  const box = (await handle.boundingBox())!;
  // The points start from the centre of the handle as measured once, before the touch, so they
  // don't follow it while it moves. With dy = -100 the finger is at the centre for share 0, 50
  // pixels above it for 0.5 and 100 above it for 1.
  const at = (share: number) => [
    { x: box.x + box.width / 2 + dx * share, y: box.y + box.height / 2 + dy * share },
  ];
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) });
  for (const share of [0.5, 1])
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(share) });
  // The protocol wants an empty list of points when the last finger is lifted.
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('from the dot to the lyrics of a song and back', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  // Without any work, the studio would open its tour over the player.
  await world.fillVault(account);
  // The chart supplies the id for the title, and the song is then stored for this account before
  // the page opens, so that the panel has it to click.
  const chart = await world.callAs<{ items: { id: string; title: string }[] }>(account, 'GET', CHART);
  const song = chart.items.find(({ title }) => title === TITLE)!;
  await world.callAs(account, 'POST', '/api/role/trial/add', {
    track: { id: song.id, libraryId: song.id, title: TITLE },
  });
  const { page, open, crashes } = await openPhone({ world, account });
  await open('/music-studio');
  // The player gives way to the page when that opens.
  await page.getByText('多轨叠加 逐轨调音').waitFor();

  const dot = page.getByRole('button', { name: '展开音乐播放器' });
  await dot.tap();
  await press(page, '变形为列表');
  const panel = page.locator('.gmp-panel');
  // Both drags are checked against this first position. The upper handle resizes: the top edge
  // rises by 100 to y - 100. The panel handle only moves: 60 more gives y - 160, and the height
  // must still be 480.
  const { y } = (await panel.boundingBox())!;
  await dragByFinger(page.getByTitle('拖动调节高度'), 0, -100);
  await expect.poll(() => panel.boundingBox()).toMatchObject({ y: y - 100, height: 480 });
  await dragByFinger(page.getByTitle('拖动面板'), 0, -60);
  await expect.poll(() => panel.boundingBox()).toMatchObject({ y: y - 160, height: 480 });

  await press(page, '试听');
  await panel.getByRole('button', { name: TITLE }).click();
  // A position can be chosen once the sound has loaded.
  await expect.poll(() => panel.getByRole('slider').getAttribute('aria-valuenow')).not.toBe('0');
  await press(page, '暂停');

  await page.getByTitle('进入全屏播放').click();
  const fullScreen = page.getByRole('dialog', { name: '全屏音乐播放器' });
  await press(page, '等一个潮水的回答');
  // The press alone proves little; the same line must also become the active one of the lyrics.
  await fullScreen.locator('p.active', { hasText: '等一个潮水的回答' }).waitFor();

  await press(page, '列表');
  await press(page, `查看 ${TITLE} 歌曲详情`);
  await press(page, '用此风格创作');
  await page.waitForURL('**/vesaro-music');
  // Going to the creation page must remove the full-screen dialog from the document, or it would
  // cover the new page and the dot.
  await fullScreen.waitFor({ state: 'detached' });

  await dot.waitFor();
  await dragByFinger(dot, 200, -100);
  await expect.poll(() => dot.boundingBox()).toMatchObject({ x: 214 });
  expect(crashes).toEqual([]);
});

test('a like in the player shows on the page below, with its count', async () => {
  const world = newWorld();
  const { page, open } = await openPhone({ world, account: await world.createAccount() });
  await open(`/user/${people[0]!.id}`);
  const heart = page.locator('.work-like-btn').first();
  // An empty text counts as 0, because Number('') is 0.
  const count = async () => Number(await heart.textContent());
  await heart.waitFor();
  // The comparison is relative, so the test doesn't depend on how many likes the work already has.
  const before = await count();

  await page
    .getByRole('button', { name: /^播放作品/ })
    .first()
    .click();
  await press(page, '变形为列表');
  const like = page.locator('.gmp-panel-like');
  await like.click();
  await expect.poll(count).toBe(before + 1);
  await like.click();
  await expect.poll(count).toBe(before);
  // Taking the like back must restore the pressed state as well as the number.
  expect(await heart.getAttribute('aria-pressed')).toBe('false');
});

test('an introduction that is edited in the player shows on the page below', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  type Songs = { items: { id: string; title: string }[] };
  const { items } = await world.callAs<Songs>(account, 'GET', '/api/role/music/list');
  const item_id = items.find(({ title }) => title === 'Northern Lights')?.id;
  await world.callAs(account, 'POST', '/api/role/music/publish', { item_id, title: '夜航' });
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });
  await open('/my');
  // The order matters: playing the work brings up the player, its comments lead to the
  // introduction, and only there is the edit button.
  for (const name of ['播放作品 夜航', '打开歌曲评论', '编辑作品介绍']) await press(page, name);
  await page.getByRole('textbox', { name: '作品介绍' }).fill('写在播放器里');
  await press(page, '保存');
  // There is no reload in between, so the card on the page must have taken over the new text by
  // itself.
  await page.locator('.work-card', { hasText: '写在播放器里' }).waitFor();
});

test.each([
  ['/audio-lab', '从音乐仓库选取', '写给夏天的信'],
  ['/stem-mixer', '从音乐仓库导入', '海边的下午 3 条分轨'],
])('on %s only one thing sounds at a time', async (path, choose, source) => {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  const { page, open, crashes } = await openPhone({ world, account });
  await open(path);
  await press(page, choose);
  await page.getByRole('dialog').getByRole('button', { name: source }).click();
  // The button is called 播放 or 暂停 depending on its state, so the pattern accepts both. The search
  // stays within main to leave the player's own button out.
  const preview = page.getByRole('main').getByRole('button', { name: /^(播放|暂停)/ });
  await preview.waitFor();
  await expect.poll(() => page.getByRole('img', { name: '正在加载分轨…' }).count()).toBe(0);

  await press(page, '展开音乐播放器');
  const music = page.locator('.gmp-cover-btn');
  // From the second round on, the silenced button is the one started in the round before, so its
  // return to 播放 shows that a running sound was stopped.
  for (const [started, silenced] of [
    [preview, music],
    [music, preview],
    [preview, music],
  ] as const) {
    // The state is looked at before each click, since a click on a button that already plays would
    // pause it again.
    const isOn = () => started.and(page.getByRole('button', { name: '暂停' })).isVisible();
    // The preview can't start before its audio is loaded.
    await expect.poll(async () => (await isOn()) || started.click().then(isOn)).toBe(true);
    await silenced.and(page.getByRole('button', { name: '播放' })).waitFor();
  }
  expect(crashes).toEqual([]);
});
