/*
 * Walks through the vault page: songs, playlists, MVs, the order of its sections and memos.
 * `openVault` gives a test its own account with a filled vault, so the slot counts start from
 * known figures, and its query picks what is open at first. The memo test sets up an account
 * itself, because its memo has to be the only item. Requests made through the world act as another
 * device. Held or failing ones show that the page changes only as the server's answer allows.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { newWorld, openPhone, press, untilHistoryRests } from './phone';

/**
 * The query includes its question mark, as in '?expand=music'. The account is returned as well,
 * because calls through the world need it.
 */
async function openVault(query = '') {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  const phone = await openPhone({ world, account, reducedMotion: 'reduce' });
  await phone.open(`/archive${query}`);
  return { ...phone, account };
}

/**
 * The exact name matters because one title can contain another, as '写给夏天的信 MV' contains '写给夏天的信'.
 */
const card = (page: Page, name: string) => page.getByRole('article', { name, exact: true });
/**
 * Returns a function and not the text, so that `expect.poll` can read the figure again until it
 * fits.
 */
const metric = (page: Page, label: string) => () =>
  page.locator('.vault-summary dl > div', { hasText: label }).locator('dd').textContent();

/**
 * The menu item is searched for in the same scope as its button, so the scope must contain the
 * opened menu too. Names match as substrings here.
 */
async function choose(within: Locator, menu: string, item: string): Promise<void> {
  await within.getByRole('button', { name: menu }).click();
  await within.getByRole('menuitem', { name: item }).click();
}

it('saves, renames and deletes songs, and a failed deletion loses nothing', async () => {
  const { page, world, crashes } = await openVault('?expand=music');
  const freeSlots = metric(page, '可用格子');
  await expect.poll(freeSlots).toBe('89.0');

  await choose(card(page, '雨停之前'), '更多操作', '保存入库');
  await card(page, '雨停之前').getByText('已入库').waitFor();
  // A saved song takes one slot, 89.0 to 88.0. Its deletion at the end gives the slot back.
  await expect.poll(freeSlots).toBe('88.0');
  await choose(card(page, '雨停之前'), '更多操作', '发布作品');
  // The title is prefilled with the song's name. Escape then leaves the dialog without publishing,
  // which keeps the song free to be deleted later.
  await expect.poll(() => page.getByLabel('作品标题').inputValue()).toBe('雨停之前');
  await page.keyboard.press('Escape');

  await choose(card(page, '雨停之前'), '更多操作', '修改名称');
  // Spaces alone count as an empty name and are refused.
  await page.getByRole('textbox').fill('  ');
  await press(page, '保存');
  await page.getByText('歌曲名称不能为空').waitFor();
  // Outer spaces are to be dropped and the inner three to become one. The name of the downloaded
  // file below confirms '雨停 之后'.
  await page.getByRole('textbox').fill(' 雨停   之后 ');
  await page.keyboard.press('Enter');

  // Only one download loses its answer, so the same menu item works at the second try.
  await world.addFault({ path: '/api/audio-lab/source-proxy', cut: 'answer', times: 1 });
  await choose(card(page, '雨停 之后'), '更多操作', '下载');
  await page.getByText('音乐下载失败，请稍后重试').waitFor();
  // The event is awaited from before the click, since the download may start at once.
  const download = page.waitForEvent('download');
  await choose(card(page, '雨停 之后'), '更多操作', '下载');
  expect((await download).suggestedFilename()).toBe('雨停 之后.wav');

  await choose(card(page, '雨停 之后'), '更多操作', '删除');
  // Set when the question is already open, so it hits the deletion itself. It has no limit and
  // lasts until `clearFaults`.
  await world.addFault({ path: '/api/role/music/', status: 500 });
  await press(page, '确认删除');
  await page.getByText('音乐删除失败，请稍后重试').waitFor();
  await world.clearFaults();
  await page.keyboard.press('Escape');

  // Finding the card again under its name proves that the failed deletion left the song in place.
  await choose(card(page, '雨停 之后'), '更多操作', '删除');
  await press(page, '确认删除');
  await card(page, '雨停 之后').waitFor({ state: 'detached' });
  await expect.poll(freeSlots).toBe('89.0');
  expect(crashes).toEqual([]);
});

it('leads from the task hint to a new playlist, which is filled and deleted', async () => {
  const { page, world, account } = await openVault('?expand=music&guide=playlist');
  await press(page, '去创建');
  await page.getByPlaceholder('歌单名称').fill('夜路');
  await press(page, '确认创建');

  await press(page, '添加歌曲');
  await page.getByRole('checkbox', { name: '写给夏天的信' }).check();
  await page.getByRole('checkbox', { name: '山谷回声' }).check();
  await page.getByRole('checkbox', { name: 'Northern Lights' }).check();
  type Songs = { items: { id: string; title: string }[] };
  const { items } = await world.callAs<Songs>(account, 'GET', '/api/role/music/list');
  const { id } = items.find(({ title }) => title === '写给夏天的信')!;
  // One of the three ticked songs vanishes behind the page's back. The first attempt with 3 is
  // refused, the button then offers the remaining 2, and taking one out of the new playlist leaves
  // 1 to play.
  await world.callAs(account, 'DELETE', `/api/role/music/${id}`);
  await press(page, '加入(3)');
  await page.getByRole('alert').getByText('有歌曲已在别处删除').waitFor();
  await press(page, '加入(2)');
  await page.getByRole('button', { name: '移出歌单' }).first().click();
  await page.getByRole('button', { name: '一键播放 1 首' }).waitFor();

  // A name is saved however its field is left.
  await page.getByPlaceholder('未命名歌单').fill('归途');
  await page.keyboard.press('Escape');
  // Found by the new name, so the card appears only once the renaming has reached the strip.
  const stripCard = page.locator('.vault-playlist-card', { hasText: '归途' });
  await stripCard.getByText('1 首').waitFor();
  await stripCard.click();

  // The answer arrives while another playlist is being filled.
  await world.addFault({ method: 'DELETE', path: '/api/role/playlist/', held: true, times: 1 });
  await press(page, '删除歌单');
  await press(page, '确认删除');
  // Closes the sheet while the deletion still waits for its answer.
  await page.keyboard.press('Escape');
  await untilHistoryRests(page);
  await page.locator('.vault-playlist-card', { hasText: '喜欢' }).click();
  await press(page, '添加歌曲');
  await world.letGo();
  await stripCard.waitFor({ state: 'detached' });
  // The late answer belongs to the deleted playlist and must not close the picker of the one now
  // open.
  await page.getByRole('checkbox', { name: '山谷回声' }).waitFor();
});

// The counterpart of the case above: here the open sheet does belong to the deleted playlist, so
// the late answer has to close it.
it('closes a playlist that was reopened during its deletion', async () => {
  const { page, world } = await openVault('?expand=music&guide=playlist');
  await press(page, '去创建');
  await page.getByPlaceholder('歌单名称').fill('夜路');
  await press(page, '确认创建');
  const sheet = page.getByRole('dialog', { name: '歌单' });

  await world.addFault({ method: 'DELETE', path: '/api/role/playlist/', held: true, times: 1 });
  await press(page, '删除歌单');
  await press(page, '确认删除');
  await page.keyboard.press('Escape');
  await untilHistoryRests(page);
  await page.locator('.vault-playlist-card', { hasText: '夜路' }).click();
  // The sheet must be seen open before the answer is let go. Otherwise the wait for its removal
  // could succeed before it ever appeared.
  await sheet.waitFor();
  await world.letGo();
  await sheet.waitFor({ state: 'detached' });
});

it('shows an MV, and deletes only one that no work uses', async () => {
  const { page, world, account } = await openVault('?expand=mv');
  const path = '/api/mv-video-generation';
  const { items } = await world.callAs<{ items: { id: string }[] }>(
    account,
    'GET',
    `${path}/vault?category=mv_works`,
  );
  // Publishing puts this MV to use in a work. The steps below rely on the first item being '写给夏天的信
  // MV', whose deletion must be refused.
  await world.callAs(account, 'POST', `${path}/publish`, { item_id: items[0]!.id, title: '夏天' });

  await press(page, '查看MV作品：写给夏天的信 MV');
  await page.getByText('Kling 3.0').waitFor();
  await page.keyboard.press('Escape');

  const section = page.locator('.vault-mvs');
  const savedName = async () => {
    const download = page.waitForEvent('download');
    await choose(section, '设置MV卡片：写给夏天的信 MV', '下载');
    return (await download).suggestedFilename();
  };
  expect(await savedName()).toBe('写给夏天的信 MV.webm');
  const outside = { download_url: 'https://films.invalid/1.mp4' };
  // Replaces one answer with an address on another host. The file name must take its ending from
  // there: '1.mp4' gives .mp4, where the stored film gave .webm.
  await world.addFault({ path: '/api/creative-vault/mv/', status: 200, body: outside, times: 1 });
  // The film comes from another origin, so a script in the page can read it only with this header.
  const headers = { 'access-control-allow-origin': '*' };
  await page.route(outside.download_url, (route) => route.fulfill({ body: 'film', headers }));
  expect(await savedName()).toBe('写给夏天的信 MV.mp4');
  await choose(section, '设置MV卡片：写给夏天的信 MV', '删除');
  await page.getByText('无法删除MV素材').waitFor();
  await page.keyboard.press('Escape');
  await choose(section, '设置MV卡片：山谷回声 歌词版', '删除');
  await press(page, '确认删除');
  // One MV is left, the one in use. The pattern allows any space between the label and its count.
  await page.getByRole('tab', { name: /MV作品\s*1/ }).waitFor();
});

it('keeps the order into which the sections are dragged', async () => {
  const { page } = await openVault();
  const titles = () => page.locator('.vault-section-title').allTextContents();
  const grips = page.getByTitle('拖动调整顺序');
  // Dragging works with screen positions, so the page must first have come to rest at the top. As
  // long as there is no box, the value is undefined and polling goes on.
  await expect.poll(async () => (await page.locator('.vault').boundingBox())?.y).toBe(0);
  await grips.nth(0).dragTo(grips.nth(2));
  const order = ['DOZI时匣', 'MV仓库', '音乐仓库', '图片仓库'];
  await expect.poll(titles).toEqual(order);
  await page.reload();
  await expect.poll(titles).toEqual(order);
});

it('shows a memo of another device as particles, and deletes it only when the server agrees', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  // Written straight to the server before the phone opens, so the page has no local copy to draw
  // from.
  await world.callAs(account, 'PUT', `/api/creative-vault/memo/${crypto.randomUUID()}`, {
    module: 'voice',
    title: '湖边的傍晚',
    metadata: { cover_image: '/assets/memo-001-original.webp', particle_params_snapshot: { density: 20 } },
  });
  const { page, open, crashes } = await openPhone({ world, account, reducedMotion: 'reduce' });
  await open('/archive?expand=diary');
  const memoCard = page.locator('.vault-memo-card');
  // Viewer and question both have a button '删除', so each is looked up within its own dialog.
  const deleteInViewer = async () => {
    await page.getByRole('dialog', { name: '湖边的傍晚' }).getByRole('button', { name: '删除' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: '删除' }).click();
  };

  await memoCard.click();
  await page.locator('.particle-stage canvas').waitFor();
  // Limited to one request, so the second deletion below succeeds without clearing the fault.
  await world.addFault({ method: 'DELETE', path: '/api/creative-vault/memo/', status: 500, times: 1 });
  await deleteInViewer();
  await page.getByText('日记或留声删除失败，记录与格子占用均未变更，请稍后重试').waitFor();
  await page.keyboard.press('Escape');

  await memoCard.click();
  await deleteInViewer();
  await memoCard.waitFor({ state: 'detached' });
  // The memo was the account's only item, so all slots are free again.
  await expect.poll(metric(page, '可用格子')).toBe('100.0');
  expect(crashes).toEqual([]);
});
