import { expect, test } from 'vitest';
import { pathOf, press, says } from './phone';
import { signedInPhone } from './signedInPhone';
import { actorOf } from './tour/content/actor';
import { fillProfile } from './tour/content/profile';
import { navigate } from './tour/visit';

const topic = async (me: ReturnType<typeof actorOf>) =>
  (await me.get<{ id: string }[]>('/rest/v1/post_categories?select=id&slug=eq.music'))[0]!.id;

test('users find their own posts again, and return from a circle to the same place', async () => {
  const { page, open, world, account } = await signedInPhone({ displayName: '阿岚' });
  const me = actorOf(world, account);
  const secret = `日记 ${crypto.randomUUID()}`;
  await me.post('/api/social/posts', {
    post_type: 'inspiration',
    category_id: await topic(me),
    visibility: 'private',
    body: secret,
  });
  await open('/my?tab=posts');
  const card = page.locator('.feed-card', { hasText: secret });
  await card.getByText('私密').waitFor();
  await press(page, '删除');
  await page.locator('.confirm-ok').click();
  await card.waitFor({ state: 'detached' });

  await open('/circle/create');
  const name = `灯塔${crypto.randomUUID().slice(0, 8)}`;
  await page.getByLabel('圈子名称').fill(name);
  await page.getByRole('button', { name: '仅通过链接加入' }).click();
  await press(page, '⊕ 开启我的圈子');
  await page.getByRole('alertdialog', { name: '创建成功' }).getByRole('button').click();
  await page.getByText('仅通过链接加入').waitFor();
  const home = pathOf(page);

  await open('/circles');
  await page.getByRole('tab', { name: '圈子' }).click();
  const entry = page.getByRole('button', { name });
  await entry.waitFor();
  // The public circles load separately; without them the page is too short to scroll.
  await page.getByRole('button', { name: '夜航写歌会' }).waitFor();
  const scroller = page.locator('.circles-page');
  await scroller.evaluate(
    (element) =>
      new Promise((resolve) => {
        element.addEventListener('scroll', resolve, { once: true });
        element.scrollTo(0, 150);
      }),
  );
  // A real click would scroll the page if the entry is still moving.
  await entry.dispatchEvent('click');
  // Not always the circle's home: the app doesn't wait long for the membership.
  await page.waitForURL('**/circle/*{,/home}');
  await press(page, '返回圈子广场');
  await entry.waitFor();
  await expect.poll(() => scroller.evaluate((element) => element.scrollTop)).toBe(150);

  const stranger = await signedInPhone({ displayName: '小满' });
  await stranger.open(home);
  await stranger.page.getByRole('button', { name: '叩门申请' }).waitFor();
});

test('one’s page keeps its place among the posts while another page is open', async () => {
  const { page, open, world, account } = await signedInPhone({ displayName: '阿岚' });
  const me = actorOf(world, account);
  const post = { post_type: 'inspiration', category_id: await topic(me), visibility: 'private' };
  for (let day = 1; day <= 12; day += 1)
    await me.post('/api/social/posts', { ...post, body: `第 ${day} 天` });
  await open('/my?tab=posts');
  await page.locator('.feed-card').first().waitFor();
  const card = page.locator('.feed-card', { hasText: '第 5 天' });
  const top = () => card.evaluate((element) => Math.round(element.getBoundingClientRect().top));
  const scroll = () => page.locator('.my-content').evaluate((element) => element.scrollBy(0, 300));
  await expect.poll(() => scroll().then(() => card.count())).toBe(1);
  await card.scrollIntoViewIfNeeded();
  const place = await top();
  await card.getByRole('button').first().dispatchEvent('click');
  await page.waitForURL('**/user/*');
  await page.goBack();
  await card.waitFor();
  await expect.poll(async () => Math.abs((await top()) - place)).toBeLessThan(10);
});

test('a post is kept until it has arrived, even if its page was left', async () => {
  const { page, open, world } = await signedInPhone({ displayName: '阿岚' });
  const text = page.getByRole('textbox');
  async function publishAndLeave(): Promise<void> {
    await world.addFault({ path: '/api/social/posts', held: true, times: 1 });
    await Promise.all([page.waitForRequest('**/api/social/posts'), press(page, '发布')]);
    await press(page, '返回');
    await page.waitForURL('**/circles');
  }
  await open('/compose');
  await text.fill('晚安');
  await press(page, '✧ 梦境');
  await publishAndLeave();
  await open('/compose');
  expect(await text.inputValue()).toBe('晚安');

  await publishAndLeave();
  await navigate(page, '/compose');
  await text.waitFor();
  await Promise.all([says(page, '已发布'), world.letGo()]);
  await expect.poll(() => text.inputValue()).toBe('');
});

test('the ball to the soul archive makes room for what people tap', async () => {
  const { page, open, world, account } = await signedInPhone({
    displayName: '阿岚',
    profile: { bio: '白天写代码，晚上写歌。'.repeat(6) },
    viewport: { width: 360, height: 640 },
    // The carousel stays at the ticket.
    reducedMotion: 'reduce',
  });
  const me = actorOf(world, account);
  await me.post('/api/social/posts', {
    post_type: 'inspiration',
    category_id: await topic(me),
    visibility: 'private',
    body: '第一天',
  });
  /** A tap on the middle of each one reaches it. */
  const areFree = (selector: string) =>
    page.locator(selector).evaluateAll((elements) =>
      elements.every((element) => {
        const { left, top, width, height } = element.getBoundingClientRect();
        return element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
      }),
    );
  await open('/my?tab=posts');
  await page.locator('.feed-card').waitFor();
  await page.locator('.soul-archive-fab').waitFor();
  await page.locator('.mjt').waitFor();
  await expect.poll(() => areFree('.underline-tab, .mjt-stub')).toBe(true);
  await page.locator('.feed-card').getByRole('button', { name: /评论/ }).first().click();
  // To where the ball usually stands.
  await page.locator('.guardian-input').evaluate((element) => {
    const page = document.querySelector('.my-content')!;
    page.scrollBy(0, element.getBoundingClientRect().bottom - page.getBoundingClientRect().bottom + 40);
  });
  await expect.poll(() => areFree('.guardian-input button')).toBe(true);

  await fillProfile(me);
  await open('/soul-archive');
  await page.locator('.soul-actions').first().waitFor();
  await expect.poll(() => areFree('.soul-actions >> nth=0 >> button')).toBe(true);
});
