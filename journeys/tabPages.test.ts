/*
 * Takes one account through the explore and grow tabs in a single run, so each step starts where
 * the previous one left the app. Faults are added just before the load that should meet them.
 */
import { expect, test } from 'vitest';
import { newWorld, openPhone, press } from './phone';

test('somebody reads a star, goes on to invite a friend, comes back, and filters the grow tab', async () => {
  const world = newWorld();
  const { page, open, crashes } = await openPhone({ world, account: await world.createAccount() });
  const entries = page.locator('.explore-entry-btn');
  await open('/explore');
  await expect.poll(() => entries.count()).toBe(4);

  // The sky is random, but zoomed out it is dense enough that a swipe across it hits a star.
  for (let step = 0; step < 3; step++) await press(page, '缩小');
  const sky = (await page.locator('.star-chain-canvas').boundingBox())!;
  const card = page.locator('.star-chain-info');
  for (let spot = 0; spot < 49 && !(await card.isVisible()); spot++) {
    // The 49 spots form a grid of 7 by 7 around the centre, 16 px apart: spot 0 is 48 px to the
    // left and above, spot 24 is the centre.
    const [column, row] = [(spot % 7) - 3, Math.floor(spot / 7) - 3];
    await page.mouse.click(sky.x + sky.width / 2 + 16 * column, sky.y + sky.height / 2 + 16 * row);
  }
  await card.getByText('共鸣').waitFor();

  // The entries are always moving, which a normal click would wait for.
  await entries.first().dispatchEvent('click');
  await page.getByRole('button', { name: '邀请挚友来测' }).click();
  await page.getByRole('dialog', { name: '邀请知己挚友' }).getByText('微信分享').click();
  // Attached is enough here: the message may be in the page without being visible.
  await page.getByText('暂时还不能邀请').waitFor({ state: 'attached' });
  await entries.last().dispatchEvent('click');
  await page.waitForURL('**/explore');

  await world.addFault({ path: '/api/feature-toggles*', status: 500 });
  await open('/explore');
  await entries.first().waitFor();
  // Without the toggles, three of the four entries remain.
  expect(await entries.locator('.explore-entry-title').allTextContents()).toEqual([
    '双心共振',
    '星尘之力',
    '灵华绽放',
  ]);

  await open('/grow');
  await press(page, '身心疗愈');
  await expect
    .poll(() => page.locator('.grow-card-title').allTextContents())
    .toEqual(['呼吸冥想指南', '声音疗愈：频率与意识的共振']);
  expect(crashes).toEqual([]);
});
