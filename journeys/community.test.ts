import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { pathOf, press } from './phone';
import { signedInPhone } from './signedInPhone';
import { navigate } from './tour/visit';

const phoneOf = (displayName: string) => signedInPhone({ displayName });

const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
const bubbles = (page: Page) => page.locator('.thread-row-bubble');
const untilPath = (page: Page, path: string) => page.waitForURL(() => pathOf(page) === path);

async function say(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox').fill(text);
  await press(page, '发送');
}

async function alertAfter(page: Page, act: () => Promise<void>): Promise<string> {
  const [dialog] = await Promise.all([
    page.waitForEvent('dialog').then(async (alert) => {
      await alert.dismiss();
      return alert;
    }),
    act(),
  ]);
  return dialog.message();
}

it('publishes a post with images, which then takes likes, comments and replies', async () => {
  const { page, open, world, account, crashes } = await phoneOf('阿岚');
  const text = `<b>晚安</b> ${crypto.randomUUID()}`;
  await open('/compose');
  await page.getByRole('textbox').fill(text);
  await press(page, '✧ 梦境');
  const image = {
    name: 'a.png',
    mimeType: 'image/png',
    buffer: await page.getByText('添加图片').screenshot(),
  };
  await page.locator('input[type=file]').setInputFiles(Array(12).fill(image));
  await page.getByRole('button', { name: '移除图片 9' }).click();

  await world.addFault({ path: '/api/social/posts', status: 500, body: { detail: '稍后再试' }, times: 1 });
  await press(page, '发布');
  await page.getByRole('alert').getByText('稍后再试').waitFor();
  await press(page, '发布');
  await untilPath(page, '/circles');
  const card = page.locator('.feed-card', { hasText: text });
  await card.waitFor();
  await press(page, '✧ 梦境');
  await card.getByRole('button', { name: '图片 8' }).click();
  await page.getByText('8 / 8').waitFor();
  await page.keyboard.press('Escape');

  await world.addFault({ method: 'POST', path: '/rest/v1/post_likes', status: 400, held: true, times: 1 });
  await card.getByRole('button', { name: '赞 0' }).click();
  await card.getByRole('button', { name: '赞 1', pressed: true }).waitFor();
  await world.letGo();
  await card.getByRole('button', { name: '赞 0', pressed: false }).waitFor();

  await card.getByRole('button', { name: '评论 0' }).click();
  await press(page, '留下你的评论…');
  await world.addFault({ method: 'POST', path: '/rest/v1/post_comments', status: 400, times: 1 });
  await page.getByRole('textbox').fill('沙发');
  const send = page.locator('.guardian-input--active').getByRole('button', { name: '发送' });
  await send.click();
  await card.getByRole('alert').waitFor();
  await send.click();
  await card.getByRole('button', { name: '回复', exact: true }).click();
  await page.getByRole('textbox').fill('板凳');
  await send.click();
  await card.getByRole('button', { name: '评论 2' }).waitFor();
  expect(await card.locator('.cm-text').allTextContents()).toEqual(['沙发', '板凳']);
  expect(await card.locator('.cm-reply-to').textContent()).toBe('@阿岚');

  await press(page, '我的');
  await untilPath(page, '/my');
  await world.addFault({ path: '/rest/v1/user_posts', held: true, times: 1 });
  await press(page, '社区');
  await card.getByRole('button', { name: '赞 0' }).click();
  await card.getByRole('button', { name: '赞 1', pressed: true }).waitFor();
  await world.letGo();
  await card.getByRole('button', { name: '评论 2' }).click();
  await card.getByRole('button', { name: '赞 1', pressed: true }).waitFor();

  await world.callAs(account, 'DELETE', `/api/social/posts/${await card.getAttribute('data-card-id')}`);
  await press(page, '留下你的评论…');
  await page.getByRole('textbox').fill('地板');
  await send.click();
  await card.getByRole('alert').getByText('这条动态已删除或不再可见').waitFor();
  expect(await page.getByRole('textbox').inputValue()).toBe('地板');
  expect(crashes).toEqual([]);
});

it('keeps the posts and the place while another tab is open, and starts anew on a tap on its own', async () => {
  const { page, open, world } = await phoneOf('晚棠');
  await open('/circles');
  const card = page.locator('.feed-card').nth(3);
  const newest = await page.locator('.feed-card').first().getAttribute('data-card-id');
  await page.locator('.feed-card').nth(2).scrollIntoViewIfNeeded();
  await card.evaluate((element) => element.scrollIntoView());
  await press(page, '发现');
  await untilPath(page, '/discover-v2');
  await card.waitFor({ state: 'detached' });

  await world.addFault({ path: '/rest/v1/user_posts', cut: true });
  await press(page, '社区');
  const top = async () => (await card.boundingBox())?.y;
  await expect.poll(top).toBeLessThan(page.viewportSize()!.height);

  await openTab(page, '圈子');
  const firstDrawn = page.evaluate(
    () =>
      new Promise((resolve) => {
        const observer = new MutationObserver(() => {
          const drawn = document.querySelector<HTMLElement>('.feed-card');
          if (drawn) resolve(drawn.dataset.cardId);
        });
        observer.observe(document.body, { childList: true, subtree: true });
      }),
  );
  await openTab(page, '社区');
  expect(await firstDrawn).toBe(newest);
  await press(page, '社区');
  await expect.poll(() => page.locator('.circles-page').evaluate((element) => element.scrollTop)).toBe(0);
});

it('takes a circle from its creation through a join request and a chat to its end', async () => {
  const [host, guest] = [await phoneOf('<i>南星</i>'), await phoneOf('小满')];
  const name = `灯塔${crypto.randomUUID().slice(0, 8)}`;
  const findCircle = async (page: Page) => {
    await openTab(page, '圈子');
    await page.getByRole('button', { name }).click();
  };

  await host.open('/circle/create');
  await host.page.getByLabel('圈子名称').fill(name);
  await press(host.page, '⊕ 开启我的圈子');
  await host.page.getByRole('alertdialog', { name: '创建成功' }).getByRole('button').click();

  await guest.open('/circles');
  await findCircle(guest.page);
  await press(guest.page, '叩门申请');
  await guest.page.getByRole('textbox').fill('想一起写歌');
  await press(guest.page, '🚪 递出叩门信');
  const circlePath = pathOf(guest.page);

  await expect
    .poll(() =>
      host.world.callAs(host.account, 'GET', `/api${circlePath.replace('circle', 'circles')}/join-requests`),
    )
    .toHaveLength(1);
  await host.page.getByRole('link', { name: '管理' }).click();
  await host.page.getByText('附言：想一起写歌').waitFor();
  await press(host.page, '批准加入');
  await host.page.getByText('暂无待审批申请').waitFor();

  await openTab(host.page, '圈子资料');
  await host.page.getByLabel('圈子公告').fill('写到一半');
  await host.page.getByLabel('一句话口号').fill('向光而行');
  await Promise.all([host.page.waitForResponse('**/join-requests'), press(host.page, '保存口号')]);
  expect(await host.page.getByLabel('圈子公告').inputValue()).toBe('写到一半');
  await host.world.callAs(host.account, 'PATCH', `/api${circlePath.replace('circle', 'circles')}`, {
    announcement: '平板上写的',
  });
  await press(host.page, '保存公告');
  await Promise.all([host.page.waitForResponse('**/join-requests'), press(host.page, '保留本机的')]);

  await host.open(`${circlePath}/home`);
  await host.page.getByText('暂无动态').waitFor();
  await guest.open(`${circlePath}/manage`);
  await untilPath(guest.page, `${circlePath}/home`);
  await press(guest.page, '发布动态');
  await guest.page.getByRole('textbox').fill('第一条动态');
  await press(guest.page, '发布');
  await untilPath(guest.page, `${circlePath}/home`);

  await host.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await host.page.getByText('第一条动态').waitFor();
  await host.page.getByText('向光而行').waitFor();
  await host.page.getByText('写到一半').waitFor();
  await press(host.page, '操作');
  await host.page.getByRole('menuitem', { name: '加入精华' }).click();
  await host.page.getByRole('tab', { name: '精华 1' }).click();
  await host.page.getByText('第一条动态').waitFor();

  await guest.page.getByRole('button', { name: '评论 0' }).click();
  await press(guest.page, '留下你的评论…');
  await guest.page.getByRole('textbox').fill('写到一半的评论');
  for (const body of ['第二条', '第三条', '第四条']) {
    await host.world.callAs(host.account, 'POST', `/api${circlePath.replace('circle', 'circles')}/posts`, {
      body,
      media: [],
      circle_visibility: 'circle_only',
    });
  }
  await guest.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await guest.page.getByText('第四条').waitFor();
  expect(await guest.page.getByRole('textbox').inputValue()).toBe('写到一半的评论');
  await guest.page.keyboard.press('Escape');

  for (const { page } of [host, guest]) {
    await openTab(page, '聊天');
    await page.getByText('暂无消息').waitFor();
  }
  await Promise.all([say(host.page, '你好'), say(guest.page, '你好')]);
  for (const { page } of [host, guest]) await bubbles(page).nth(1).waitFor();
  await guest.page.getByText('<i>南星</i> 引路人').waitFor();

  await host.open(`${circlePath}/manage`);
  await press(host.page, '移除');
  await host.page.locator('.confirm-ok').click();
  await host.page.getByText('小满').waitFor({ state: 'detached' });
  expect(await alertAfter(guest.page, () => say(guest.page, '还在吗'))).toBe(
    '你已不是这个圈子的成员，消息没有发出',
  );
  await Promise.all([
    guest.page.waitForResponse(/circle_members/),
    guest.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))),
  ]);
  await press(host.page, '解散圈子');
  await host.page.locator('.confirm-ok').click();
  await untilPath(host.page, '/circles');
  expect(await alertAfter(guest.page, () => press(guest.page, '发送'))).toBe(
    '这个圈子已经解散，消息没有发出',
  );
  expect(await guest.page.getByRole('textbox').inputValue()).toBe('还在吗');
  await guest.open(circlePath);
  await untilPath(guest.page, '/circles');
  expect([...host.crashes, ...guest.crashes]).toEqual([]);
});

it('allows a stranger only one message until it is answered', async () => {
  const [sender, receiver] = [await phoneOf('晚棠'), await phoneOf('北辰')];
  const { thread_id } = await sender.world.callAs<{ thread_id: string }>(
    sender.account,
    'POST',
    `/api/social/threads/direct/${receiver.account.profileId}`,
  );
  await sender.open(`/dm/${thread_id}`);
  await sender.page.getByText('你只能发送 1 条私信').waitFor();

  await sender.world.addFault({
    method: 'POST',
    path: '/rest/v1/rpc/send_direct_message',
    status: 400,
    times: 1,
  });
  expect(await alertAfter(sender.page, () => say(sender.page, '在吗'))).toBe('私信发送失败，请稍后重试');
  await press(sender.page, '发送');
  await sender.page.getByRole('textbox', { name: '等待对方同意', disabled: true }).waitFor();

  await receiver.open(`/dm/${thread_id}`);
  await bubbles(receiver.page).waitFor();
  await sender.world.addFault({ path: '/rest/v1/rpc/get_direct_message_send_state', cut: true });
  await say(receiver.page, '在的');
  await sender.page.getByRole('textbox', { name: '发送私信…', disabled: false }).waitFor();
  expect(await bubbles(sender.page).allTextContents()).toEqual(['在吗', '在的']);

  await press(sender.page, '返回');
  await untilPath(sender.page, '/my');
  const summaries = await sender.world.callAs(
    sender.account,
    'POST',
    '/rest/v1/rpc/get_my_direct_message_summaries',
    {},
  );
  expect(summaries).toMatchObject([{ unread_count: 0 }]);

  await sender.open(`/dm/${crypto.randomUUID()}`);
  await sender.page.getByText('对话不存在').waitFor();
  expect(await sender.page.getByRole('textbox').count()).toBe(0);
});

it('shows a proposal with its sample of co-building, and a placeholder for an unknown one', async () => {
  const { page, open, world, account } = await phoneOf('知秋');
  const [proposal] = await world.callAs<{ id: string }[]>(
    account,
    'GET',
    `/rest/v1/user_posts?select=id&proposal_title=eq.${encodeURIComponent('接力写歌')}`,
  );
  await open(`/proposal/${crypto.randomUUID()}`);
  await page.getByRole('heading', { name: '提案不存在或已下线' }).waitFor();
  await page.getByRole('button', { name: '附议 0' }).click();
  await page.getByRole('button', { name: '已附议 1', pressed: true }).waitFor();

  await open(`/proposal/${proposal!.id}`);
  await page.getByRole('heading', { name: '接力写歌' }).waitFor();
  await page.getByRole('button', { name: '我要出币' }).click();
  await page.getByLabel('或自定义数量').fill('3x5');
  await press(page, '✦ 确认贡献 35');
  await untilPath(page, '/discover-v2');
});

it('requires twenty characters for a sample join request, sends nothing and goes back', async () => {
  const { page, open, world } = await phoneOf('云栖');
  await open('/task-center');
  await navigate(page, '/circle/energy/knock');
  await page.getByRole('heading', { name: '能量觉醒圈' }).waitFor();
  await page.getByRole('textbox').fill('光'.repeat(19));
  await press(page, '🚪 递出叩门信');
  await page.getByRole('alert').getByText('叩门附言至少需要20字').waitFor();

  await page.getByRole('textbox').fill('光'.repeat(20));
  await press(page, '🚪 递出叩门信');
  await untilPath(page, '/task-center');
  expect((await world.calls()).filter(({ path }) => path.startsWith('/api/circles'))).toEqual([]);
});
