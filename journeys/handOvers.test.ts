/*
 * Drives the app through a phone-sized journey at a time and checks where its back, close and
 * return controls lead. Each test gets a phone on a world of its own, prepares data by calling
 * that world's API, and then works the page by its visible labels. State passes between steps
 * through the browser's history and the account's stored works, so the order of presses within a
 * test matters. Tests that collect crashes compare the list with an empty one at the end, after
 * the whole route.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { people } from '../cloud/seed/people';
import { mvProjectWithClips } from '../testing/mvStoryboards';
import { newWorld, openPhone, pathOf, press, untilHistoryRests } from './phone';
import { signedInPhone } from './signedInPhone';
import { actorOf } from './tour/content/actor';
import { addMusic } from './tour/content/creations';
import { navigate } from './tour/visit';

const button = (page: Page, name: RegExp) => page.getByRole('button', { name });
/**
 * Polls because a press can return before the route has changed, so a single read could still see
 * the old path.
 */
const arrivesAt = (page: Page, path: string) => expect.poll(() => pathOf(page)).toBe(path);
/**
 * The exact name keeps out songs whose titles merely contain this one, and first() avoids a
 * strict-mode error when several cards share it. Clicking the texts rather than the card keeps
 * clear of its buttons.
 */
const vaultSong = (page: Page) =>
  page.getByRole('article', { name: '山谷回声', exact: true }).first().locator('.song-card-texts');

/**
 * The vault is filled before the phone opens, so the app's first load already finds the songs.
 */
async function phoneWithVault() {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  return { ...(await openPhone({ world, account, reducedMotion: 'reduce' })), account };
}

it('closes the vault in one step, whatever was opened from it', async () => {
  const { page, open, crashes } = await phoneWithVault();
  await open('/my');
  await press(page, '创作仓库');
  await button(page, /音乐仓库/).click();
  await vaultSong(page).click();
  await press(page, '更换封面');
  await button(page, /新建封面/).click();
  await press(page, 'back');
  // Leaving the cover page must bring back the vault with its song card, not the page beneath the
  // vault.
  await vaultSong(page).waitFor();

  await press(page, '发布作品');
  await page.getByRole('tab', { name: /^歌单/ }).click();
  await press(page, '去音乐仓库创建歌单');
  await page.getByRole('dialog', { name: '发布作品' }).waitFor({ state: 'detached' });

  // A single press has to reach /my, although a cover page and a publishing dialog were opened on
  // the way.
  await press(page, '关闭');
  await arrivesAt(page, '/my');
  expect(crashes).toEqual([]);
});

it('plays a favourite from the vault, and hands a song’s style to the music page that is open', async () => {
  const { page, open, crashes } = await phoneWithVault();
  await open('/music-mv');
  await press(page, '慢房间');
  await button(page, /收藏\/推荐/).click();
  // Waits for the changed label before leaving, because the next open() would otherwise race with
  // the favourite being stored.
  await button(page, /已收藏/).waitFor();

  await open('/archive?expand=music');
  await page.getByRole('tab', { name: '收藏歌单' }).click();
  await button(page, /慢房间/).click();
  await page.locator('.gmp-bar').getByText('慢慢来').waitFor();
  await press(page, '暂停');

  await vaultSong(page).click();
  await press(page, '用此风格创作');
  await page.getByRole('tab', { name: /专业/ }).click();
  // A locator is resolved anew at each use, so this one reads the first song's style now and the
  // second song's after the later hand-over.
  const genre = button(page, /风 格 流 派/);
  await genre.getByText('民谣').waitFor();
  await press(page, '变形为列表');
  await page.getByTitle('进入全屏播放').click();
  await press(page, '列表');
  await press(page, '查看 慢慢来 歌曲详情');
  await press(page, '用此风格创作');
  await genre.getByText('低保真').waitFor();

  // One step back must suffice although two styles were handed over: the second goes to the music
  // page already open instead of adding another.
  await press(page, 'back');
  await arrivesAt(page, '/archive');
  expect(crashes).toEqual([]);
});

it('returns from the vault and the editor to the open MV project', async () => {
  const { page, open, world, account, crashes } = await phoneWithVault();
  const { project, projectId } = await mvProjectWithClips(world, account);
  await open('/my');
  await navigate(page, '/ai-mv-video');
  await press(page, project.name);
  await button(page, /^创作仓库/).click();
  await press(page, '关闭');
  await press(page, 'MV编辑台');

  await button(page, /^视频轨道1 01/).waitFor();
  await press(page, '创作仓库');
  await press(page, '关闭');
  await arrivesAt(page, `/ai-mv-video/editor/${projectId}`);
  await press(page, '返回');
  await button(page, /MV编辑台/).waitFor();
  await press(page, 'back');
  await page.getByRole('heading', { name: '已创建项目' }).waitFor();
  // A browser step taken while the app is still moving through its own history could land on the
  // wrong entry.
  await untilHistoryRests(page);
  await page.goBack();
  await arrivesAt(page, '/my');
  expect(crashes).toEqual([]);
});

it.each(['image', 'mv', 'music'])('leads from a shared %s work into the app', async (type) => {
  const { page, open, world, account } = await signedInPhone({ reducedMotion: 'reduce' });
  type Works = { data: { id: string; work_type: string; title: string }[] };
  const works = await world.callAs<Works>(account, 'GET', `/api/profile-works/users/${people[1]!.id}`);
  // Takes the first work of the wanted type. The seed must hold one of each for this person, or
  // reading work.id below throws.
  const work = works.data.find(({ work_type }) => work_type === type)!;
  const { share_url } = await world.callAs<{ share_url: string }>(account, 'POST', '/api/share-links', {
    target_type: 'profile_work',
    target_id: work.id,
    scene: 'copy',
    idempotency_key: crypto.randomUUID(),
  });
  // Only the path and query are kept, so the link opens on whatever origin the phone uses.
  const { pathname, search } = new URL(share_url);

  await open(pathname + search);
  if (type === 'music') {
    const player = page.getByRole('dialog', { name: '全屏音乐播放器' });
    await player.getByText(work.title).first().waitFor();
    await page.keyboard.press('Escape');
    await player.waitFor({ state: 'detached' });
    // Below it is the player's panel.
    await page.keyboard.press('Escape');
    await untilHistoryRests(page);
  }
  await press(page, '返回');
  await arrivesAt(page, '/discover-v2');
});

it('leads into the app from a linked MV that its owner has just edited, and then removed', async () => {
  const { page, open, world, account } = await signedInPhone({ reducedMotion: 'reduce' });
  const { mvWorkId } = await addMusic(actorOf(world, account));

  await open(`/mv-work/${mvWorkId}`);
  await press(page, '管理作品');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('textbox').first().fill('新的标题');
  await dialog.locator('[type=submit]').click();
  await page.getByRole('heading', { name: '新的标题' }).waitFor();

  // The history entry still has its record.
  await world.callAs(account, 'DELETE', `/api/profile-works/${mvWorkId}`);
  await page.reload();
  await page.getByText('MV作品不存在或暂不可见').waitFor();
  await press(page, '返回');
  await arrivesAt(page, '/discover-v2');
});

it('shows the crash screen in place of a page whose texts cannot be fetched, until they can', async () => {
  const { page, open } = await phoneWithVault();
  // The wildcard stands for the changing part of the built file's name. The route has to be set
  // before the page opens, and lifted before the retry below.
  const texts = '**/assets/publishWork-*.js';
  await page.route(texts, (route) => route.abort());
  await open('/publish-work');
  await page.getByRole('heading', { name: '页面加载异常' }).waitFor();
  await page.unroute(texts);
  await press(page, '重新加载');
  await page.getByRole('heading', { name: '发布作品' }).waitFor();
});
