/*
 * Publishes images, songs and MVs through the page and looks at the result from both sides, as the
 * creator and as a visitor. The two openers prepare a world, an account and a phone; the creator
 * also gets a filled vault and myWorks, which asks the API what is really stored. Several tests
 * refuse, hold or cut an answer midway and expect the form, the page and the stored work to agree
 * in the end.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { newWorld, openPhone, pathOf, press, says, untilHistoryRests } from './phone';
import { actorOf } from './tour/content/actor';
import { addImages } from './tour/content/creations';

interface Work {
  id: string;
  title: string;
  visibility: string;
  metadata: Record<string, unknown>;
}

/**
 * The vault is filled before the page opens, so its first read already finds the material. myWorks
 * sends a new request on each call and doesn't depend on what the page shows.
 */
async function openAsCreator(path: string) {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  const phone = await openPhone({ world, account, reducedMotion: 'reduce' });
  await phone.open(path);
  const myWorks = async () =>
    (await world.callAs<{ data: Work[] }>(account, 'GET', '/api/profile-works/mine')).data;
  return { ...phone, account, myWorks };
}

/**
 * The visitor has a world and an account of their own. The tests rely on works published from
 * another world being readable here.
 */
async function openAsVisitor(path: string) {
  const world = newWorld();
  const phone = await openPhone({ world, account: await world.createAccount(), reducedMotion: 'reduce' });
  await phone.open(path);
  return phone;
}

/**
 * The name must match in full: 图片 would otherwise also find 下一张图片.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/**
 * Returns only after the success message, so callers can read the stored work straight away.
 */
async function publish(page: Page): Promise<void> {
  await press(page, '确认发布');
  await page.getByText('发布成功').waitFor();
}

it('publishes an image set, which a visitor browses, likes and follows', async () => {
  const { page, myWorks } = await openAsCreator('/publish-work?type=image');
  await press(page, '月下海岸');
  await press(page, '极光平原');
  // The first attempt has no title and must be stopped with a message, keeping the two chosen
  // images for the second.
  await press(page, '确认发布');
  await page.getByText('请填写作品标题').waitFor();
  await page.getByLabel('作品标题').fill('  两个   夜晚 ');
  await page.getByRole('switch', { name: '公开提示词' }).click();
  await publish(page);
  const [work] = await myWorks();
  // Outer spaces are dropped and inner runs shrink to one, so '  两个   夜晚 ' is stored as '两个 夜晚'.
  expect(work!.title).toBe('两个 夜晚');

  const visitor = await openAsVisitor(`/image-work/${work!.id}`);
  await visitor.page.getByText('月光下安静的海岸').waitFor();
  await press(visitor.page, '下一张图片');
  // The set has two images, so after one step there is no next one and the button must be gone.
  await button(visitor.page, '下一张图片').waitFor({ state: 'detached' });

  // The locator matches the button only while it is enabled, so a click waits until the button can
  // be used again.
  const like = visitor.page.locator('.work-action--like:enabled');
  await visitor.world.addFault({
    method: 'POST',
    path: '/api/profile-works/interactions',
    status: 500,
    times: 1,
  });
  const refusal = visitor.page.waitForResponse((reply) => reply.status() === 500);
  await like.click();
  await refusal;
  // After the refusal the button must be back at its label without a number; the second click then
  // gives 1.
  await expect.poll(() => like.textContent()).toBe('喜欢');
  await like.click();
  await expect.poll(() => like.textContent()).toBe('1');
  await press(visitor.page, '关注');
  await visitor.page.getByText('已关注').waitFor();

  // A reload drops what the page held in memory, so the follow and the like must come from
  // storage.
  await visitor.page.reload();
  await visitor.page.getByText('已关注').waitFor();
  await expect.poll(() => like.getAttribute('aria-pressed')).toBe('true');
  expect(visitor.crashes).toEqual([]);
});

it('publishes a song and an MV from the vault; the owner hides and removes the MV', async () => {
  const { page, world, open, myWorks, crashes } = await openAsCreator('/archive');
  await page.locator('.vault-summary').getByRole('button', { name: /发布/ }).click();
  await page.getByRole('tab', { name: /^音乐/ }).click();
  await page
    .getByRole('dialog', { name: '发布作品' })
    .getByRole('button', { name: '山谷回声', exact: true })
    .click();
  // The first attempt is refused with a reason, which the page has to show in its own words.
  await world.addFault({
    path: '/api/role/music/publish',
    status: 409,
    body: { detail: '审核繁忙' },
    times: 1,
  });
  await press(page, '私密');
  await page.getByRole('switch', { name: '自动识别歌曲时间戳' }).click();
  await press(page, '确认发布');
  await page.getByText('审核繁忙').waitFor();
  // The answer to the next attempt gets lost. One press must still end in success, without the
  // user having to try again.
  await world.addFault({ path: '/api/role/music/publish', cut: 'answer', times: 1 });
  await publish(page);
  await page.getByRole('tab', { name: /^MV/ }).click();
  await press(page, '写给夏天的信 MV');
  await publish(page);

  // Several attempts can be in the log, so the last one is checked: the choices made before the
  // refusal must still be in it.
  const sent = (await world.calls()).findLast((call) => call.path === '/api/role/music/publish');
  expect(sent!.json).toMatchObject({
    visibility: 'private',
    publish_prompt: false,
    auto_recognize_lyrics: true,
  });

  const mv = (await myWorks()).find(({ title }) => title.endsWith('MV'))!;
  const path = `/mv-work/${mv.id}`;
  await open(path);
  await press(page, '管理作品');
  await page.getByLabel('作品标题').fill('只给自己看');
  await press(page, '私密');
  await press(page, '保存修改');
  await page.getByRole('heading', { name: '只给自己看' }).waitFor();
  // A private work can't be shared.
  expect(await button(page, '分享').isDisabled()).toBe(true);

  // The page shows the record from the former page, while a read that was sent before the change ends after
  // it.
  await world.addFault({ method: 'GET', path: `/api/profile-works/${mv.id}`, held: true, times: 1 });
  // The request is awaited from before the reload, which sends it. Keeping it in late makes it
  // possible to wait for exactly this answer further down.
  const read = page.waitForRequest(`**/api/profile-works/${mv.id}`);
  await page.reload();
  const late = await read;
  await press(page, '管理作品');
  await page.getByLabel('作品标题').fill('还是自己看');
  await press(page, '保存修改');
  await page.getByRole('heading', { name: '还是自己看' }).waitFor();
  await world.letGo();
  // The outdated answer has to arrive before the heading is checked; otherwise the check could
  // pass simply because nothing had come yet.
  await late.response();
  await (await openAsVisitor(path)).page.getByText('MV作品不存在或暂不可见').waitFor();
  expect(await page.getByRole('heading', { level: 1 }).textContent()).toBe('还是自己看');

  // The answer to the removal is lost, yet the page must move on to /my, and only the song may
  // remain.
  await world.addFault({ method: 'DELETE', path: '/api/profile-works/', cut: 'answer', times: 1 });
  page.once('dialog', (confirmation) => void confirmation.accept());
  await press(page, '管理作品');
  await press(page, '从个人作品中移除');
  await expect.poll(() => pathOf(page)).toBe('/my');
  expect((await myWorks()).map(({ title }) => title)).toEqual(['山谷回声']);
  expect(crashes).toEqual([]);
});

it('keeps the title and the visibility of a song until it is published', async () => {
  const { page, world, myWorks } = await openAsCreator('/archive');
  const dialog = page.getByRole('dialog', { name: '发布作品' });
  const title = page.getByLabel('作品标题');
  // Can be called in any state of the dialog: it opens the dialog only if it is hidden, and clicks
  // a tab only if it is collapsed, since another click could close an open one.
  async function choose(type: string, name: string): Promise<void> {
    if (!(await dialog.isVisible())) {
      await page.locator('.vault-summary').getByRole('button', { name: /发布/ }).click();
    }
    const tab = page.getByRole('tab', { name: new RegExp(`^${type}`) });
    if ((await tab.getAttribute('aria-expanded')) === 'false') await tab.click();
    await dialog.getByRole('button', { name, exact: true }).click();
  }
  const chooseSong = () => choose('音乐', '山谷回声');

  await chooseSong();
  await title.fill('回声之后');
  await press(page, '私密');
  await choose('MV', '写给夏天的信 MV');
  // Each item has its own draft, so the MV shows its own title and not the one typed for the song.
  expect(await title.inputValue()).toBe('写给夏天的信 MV');
  // The song's draft must outlast the choice of another item as well as a reload.
  await page.reload();
  await untilHistoryRests(page);
  await chooseSong();
  expect(await title.inputValue()).toBe('回声之后');

  // The dialog can be closed meanwhile, and the user sees the refusal on another page.
  const refusal = { status: 409, body: { detail: '审核繁忙' } };
  await world.addFault({ path: '/api/role/music/publish', held: true, times: 1, ...refusal });
  await press(page, '确认发布');
  // The dialog is closed while the request is still held, so the refusal arrives when the form is
  // no longer there to show it.
  await dialog.getByRole('button', { name: '关闭' }).click();
  await dialog.waitFor({ state: 'detached' });
  await world.letGo();
  await says(page, '审核繁忙');
  await chooseSong();
  // Nothing is typed again after the refusal; the stored title and visibility therefore come from
  // the kept draft.
  await publish(page);
  expect(await myWorks()).toMatchObject([{ title: '回声之后', visibility: 'private' }]);
});

it('shows visitors what has been published since their last visit, and nothing that was hidden', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  // The visitor looks at the profile while it is still empty, so an old empty list could be shown
  // later in place of the new work.
  const { page, open } = await openPhone({ world, account: await world.createAccount() });
  await open(`/user/${account.profileId}`);
  await page.getByText('还没有公开作品').waitFor();

  const { imageWorkId } = await addImages(actorOf(world, account));
  await page.reload();
  await page.locator('.work-card').click();
  await page.locator('.work-gallery').waitFor();

  await world.callAs(account, 'PATCH', `/api/profile-works/${imageWorkId}/manage`, { visibility: 'private' });
  await page.reload();
  await page.getByText('图片作品不存在或暂不可见').waitFor();
  // Going back must not bring up the card from the earlier visit either.
  await press(page, '返回');
  await page.getByText('还没有公开作品').waitFor();
});

it('returns from a work to the same tab and place of the feed', async () => {
  const { page } = await openAsVisitor('/inspiration');
  await press(page, '图片');
  const card = button(page, '查看作品 两个和弦');
  // The cards load as the list is scrolled.
  await page.waitForFunction(() => {
    // The function runs again and again until it returns true, moving the list on by 200 pixels
    // each time.
    document.querySelector('.inspiration-list')!.scrollBy(0, 200);
    return document.querySelector('[aria-label="查看作品 两个和弦"]') !== null;
  });
  await card.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  const before = await card.boundingBox();
  // A normal click could scroll the card into view first and so change the place that was just
  // measured; a dispatched event leaves the list alone.
  await card.dispatchEvent('click');
  await page.getByRole('heading', { name: '两个和弦', level: 1 }).waitFor();

  await press(page, '返回');
  // A precision of -1 allows a difference of less than 5 pixels, half of ten.
  await expect.poll(async () => (await card.boundingBox())?.y).toBeCloseTo(before!.y, -1);
  expect(await button(page, '图片').getAttribute('aria-current')).toBe('page');
});
