/*
 * Checks that pages about people and circles recover from failed reads and writes without losing
 * what the user is typing. Other people's actions go straight to the API, so the page has to learn
 * of them by reading. A step usually sets a fault, waits until the page shows its effect, clears
 * or releases it, and then looks for the content or the kept draft. In the second test the stored
 * slogan and announcement carry over from one step to the next, so the steps can't be reordered.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { press, says, untilHistoryRests } from './phone';
import { signedInPhone } from './signedInPhone';
import { actorOf } from './tour/content/actor';

const phoneOf = (displayName: string) => signedInPhone({ displayName, reducedMotion: 'reduce' });

/** The user leaves the app briefly and returns. */
const comeBack = (page: Page) => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

// Reads are refused here, not cut: the backend client repeats a cut one for seven seconds.

test('a comment and a chat continue after failed reads', async () => {
  const { page, open, world, account } = await phoneOf('阿岚');
  const me = actorOf(world, account);
  const friend = actorOf(world, await world.createAccount({ displayName: '北辰' }));
  // The random part lets the card be found below by its text alone.
  const body = `晚安 ${crypto.randomUUID()}`;
  const [topic] = await me.get<{ id: string }[]>('/rest/v1/post_categories?select=id&slug=eq.music');
  const { id: post_id } = await friend.post<{ id: string }>('/api/social/posts', {
    post_type: 'inspiration',
    category_id: topic!.id,
    body,
  });
  await friend.post('/rest/v1/post_comments', { post_id, author_id: friend.id, body: '沙发' });
  // The friend likes their own post, which lists it under '赞过' on their page, where the card is
  // looked up.
  await friend.post('/rest/v1/post_likes', { post_id, user_id: friend.id });

  await open(`/user/${friend.id}`);
  await page.getByRole('tab', { name: '赞过' }).click();
  const card = page.locator('.feed-card', { hasText: body });
  // Set only after the card is there, so its count '评论 1' has loaded and just the list of comments
  // fails.
  await world.addFault({ method: 'GET', path: '/rest/v1/post_comments', status: 500 });
  await card.getByRole('button', { name: '评论 1' }).click();
  await card.getByText('加载失败').waitFor();
  await world.clearFaults();
  await press(page, '重试');
  await card.getByText('沙发').waitFor();

  await press(page, '留下你的评论…');
  await page.getByRole('textbox').fill('写到一半');
  // Returning to the app reads the likes again. The half-written comment must outlive the update
  // that follows.
  await Promise.all([page.waitForResponse('**/post_likes*'), comeBack(page)]);
  expect(await page.getByRole('textbox').inputValue()).toBe('写到一半');

  const { thread_id } = await me.post<{ thread_id: string }>(`/api/social/threads/direct/${friend.id}`);
  await friend.post('/rest/v1/rpc/send_direct_message', {
    p_thread_id: thread_id,
    p_message_type: 'text',
    p_body: '在吗',
  });
  // Set before the page opens this time, so the very first read of the messages fails.
  await world.addFault({ method: 'GET', path: '/rest/v1/chat_messages', status: 500 });
  await open(`/dm/${thread_id}`);
  await page.getByText('加载失败').waitFor();
  await world.clearFaults();
  await press(page, '重试');
  await page.getByText('在吗').waitFor();
  await page.getByRole('heading', { name: '北辰' }).waitFor();

  await friend.post(`/api/social/follows/${me.id}`);
  await world.addFault({ method: 'GET', path: '/rest/v1/user_follows', status: 500 });
  await open('/my?tab=messages');
  await page.getByRole('button', { name: '关注列表 加载失败' }).waitFor();
  await world.clearFaults();
  // No button is pressed here: the browser's `online` event alone must make the page repeat the
  // failed read.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await page.getByText('粉丝 1 人').waitFor();
});

test('a circle can be managed and joined in spite of failed reads', async () => {
  // The guest opens a circle that the host creates, so both phones must reach the same stored
  // data.
  const [host, guest] = [await phoneOf('南星'), await phoneOf('小满')];
  const { id } = await host.world.callAs<{ id: string }>(host.account, 'POST', '/api/circles', {
    name: `灯塔${crypto.randomUUID().slice(0, 8)}`,
  });
  await guest.open(`/circle/${id}`);
  await press(guest.page, '叩门申请');
  await guest.page.getByRole('textbox').fill('想一起写歌');
  await press(guest.page, '🚪 递出叩门信');
  await guest.page.getByText('申请已递交').waitFor();
  // Opened afresh, the page can know of the application only if it was kept beyond the page that
  // sent it.
  await guest.open(`/circle/${id}`);
  await guest.page.getByText('申请已递交').waitFor();

  const { page, world } = host;
  await host.open(`/circle/${id}/manage`);
  // The second click of a double click must not end in an error dialog, which is counted below.
  await page.getByRole('button', { name: '批准加入' }).dblclick();
  await page.getByText('暂无待审批申请').waitFor();
  expect(await page.getByRole('alertdialog').count()).toBe(0);

  await page.getByRole('tab', { name: '圈子资料' }).click();
  await page.getByLabel('圈子公告').fill('写到一半');
  await page.getByLabel('一句话口号').fill('向光而行');
  await world.addFault({ method: 'GET', path: '/rest/v1/circles', status: 500 });
  // Waits for the failed read that follows the saving of the slogan. The draft is checked after
  // it, when a wrong update could have wiped the field.
  await Promise.all([page.waitForResponse((reply) => reply.status() === 500), press(page, '保存口号')]);
  await comeBack(page);
  expect(await page.getByLabel('圈子公告').inputValue()).toBe('写到一半');
  // The announcement is still unsaved, so going back leads to a question, and '继续编辑' stays on the
  // page.
  await page.goBack();
  await press(page, '继续编辑');

  await world.clearFaults();
  // Reads the row from the server, since the page's own display wouldn't prove that something was
  // saved.
  const stored = () => host.world.callAs(host.account, 'GET', `/rest/v1/circles?id=eq.${id}`);
  await expect.poll(stored).toMatchObject([{ slogan: '向光而行' }]);

  // Only the answer is lost, here by a reload, so nothing is unsaved.
  await world.addFault({ method: 'PATCH', path: '/api/circles', held: true, times: 1 });
  await press(page, '保存公告');
  await expect.poll(stored).toMatchObject([{ announcement: '写到一半' }]);
  await page.reload();
  await page.getByRole('tab', { name: '圈子资料' }).waitFor();
  await untilHistoryRests(page);
  // Must lead straight to the circle: a question about unsaved text would keep the URL from
  // changing, and the wait below would time out.
  await page.getByRole('link', { name: '返回圈子' }).click();
  await page.waitForURL('**/home');

  // A text that is being sent doesn't count as unsaved, and is restored if that fails.
  const openAnnouncement = async () => {
    await page.getByRole('link', { name: '管理' }).click();
    await page.getByRole('tab', { name: '圈子资料' }).click();
  };
  await openAnnouncement();
  await page.getByLabel('圈子公告').fill('新的公告');
  await world.addFault({ method: 'PATCH', path: '/api/circles', held: true, cut: true, times: 2 });
  // The request must be under way before the page is left, or this would be the case of an unsaved
  // text.
  await Promise.all([page.waitForRequest(`**/api/circles/${id}`), press(page, '保存公告')]);
  await untilHistoryRests(page);
  await page.getByRole('link', { name: '返回圈子' }).click();
  await page.waitForURL('**/home');
  // Starts to look for the notice before the held request is released, so a short-lived one isn't
  // missed.
  await Promise.all([says(page, '更新失败'), world.letGo()]);
  await openAnnouncement();
  // The page was left while the request was pending, so the text comes from a kept draft and not
  // from the old field.
  expect(await page.getByLabel('圈子公告').inputValue()).toBe('新的公告');

  // The page is reopened before the text has arrived, and still shows it.
  await world.addFault({ method: 'PATCH', path: '/api/circles', held: true, cut: true, times: 1 });
  await Promise.all([page.waitForRequest(`**/api/circles/${id}`), press(page, '保存公告')]);
  await untilHistoryRests(page);
  await page.getByRole('link', { name: '返回圈子' }).click();
  await page.waitForURL('**/home');
  await openAnnouncement();
  // Waits for a read of the circle along with the release, so the check comes after fresh data
  // could have replaced the text.
  await Promise.all([page.waitForResponse('**/rest/v1/circles?*'), world.letGo()]);
  await untilHistoryRests(page);
  expect(await page.getByLabel('圈子公告').inputValue()).toBe('新的公告');
  // Leaving without a question shows that the text no longer counts as unsaved.
  await page.getByRole('link', { name: '返回圈子' }).click();
  await page.waitForURL('**/home');
});
