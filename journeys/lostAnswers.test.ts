/*
 * Sends a post, a circle, a comment and a direct message from one signed-in phone while injected
 * faults cut the answers to the calls. After the first three, the page shows an error, is
 * reloaded, and the user submits again without retyping; the message is sent with a single press.
 * The stored post, circle and comment are then read back through `world.callAs`, while the message
 * is judged by the thread on the page. The order matters, because the comment goes on the post
 * from the first part.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { pathOf, press } from './phone';
import { signedInPhone } from './signedInPhone';

const send = (page: Page) =>
  page.locator('.guardian-input--active').getByRole('button', { name: '发送' }).click();

test('a post, a circle, a comment and a message whose answers are lost are stored once', async () => {
  const { page, open, world, account } = await signedInPhone({ displayName: '阿岚' });
  const friend = await world.createAccount({ displayName: '北辰' });
  const alerts: string[] = [];
  // With a listener registered, Playwright no longer dismisses dialogs itself, so each one has to
  // be accepted here or the page would stay blocked.
  page.on('dialog', (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
  // The random part makes the text unique, so an exact `eq.` lookup finds rows of this run and no
  // others.
  const text = `晚安 ${crypto.randomUUID()}`;
  const stored = (table: string, body: string) =>
    world.callAs<{ id: string }[]>(account, 'GET', `/rest/v1/${table}?body=eq.${encodeURIComponent(body)}`);

  await open('/compose');
  await page.getByRole('textbox').fill(text);
  await press(page, '✧ 梦境');
  // The first automatic repeat is lost, too, so the second press is the third call.
  await world.addFault({ method: 'POST', path: '/api/social/posts', cut: 'answer', times: 2 });
  await press(page, '发布');
  await page.getByRole('alert').getByText('网络连接已断开').waitFor();
  // The reload drops what the page held in memory. Nothing is filled in afterwards, so the draft
  // has to have survived for the next press to work.
  await page.reload();
  await press(page, '发布');
  await page.waitForURL('**/circles');
  expect(await stored('user_posts', text)).toHaveLength(1);

  const name = `灯塔${crypto.randomUUID().slice(0, 8)}`;
  await open('/circle/create');
  await page.getByLabel('圈子名称').fill(name);
  await page.getByRole('button', { name: '仅通过链接加入' }).click();
  await world.addFault({ method: 'POST', path: '/api/circles', cut: 'answer', times: 2 });
  await press(page, '⊕ 开启我的圈子');
  await page.getByRole('alertdialog', { name: '创建失败' }).waitFor();
  await page.reload();
  await press(page, '⊕ 开启我的圈子');
  await page.getByRole('alertdialog', { name: '创建成功' }).waitFor();
  // An array in `toMatchObject` must match in length too, so a second circle with this name would
  // fail here, as would a visibility lost in the reload.
  expect(await world.callAs(account, 'GET', `/rest/v1/circles?name=eq.${name}`)).toMatchObject([
    { visibility: 'private' },
  ]);

  await open('/circles');
  await press(page, '✧ 梦境');
  const card = page.locator('.feed-card', { hasText: text });
  await card.getByRole('button', { name: '评论 0' }).click();
  await press(page, '留下你的评论…');
  await page.getByRole('textbox').fill(`沙发 ${text}`);
  await world.addFault({ method: 'POST', path: '/rest/v1/post_comments', cut: 'answer', times: 2 });
  await send(page);
  await card.getByRole('alert').waitFor();
  await page.reload();
  await press(page, '✧ 梦境');
  // The count has already gone from 0 to 1, so the comment was stored although its answer was
  // lost. Sending the draft again must leave it at 1, not 2.
  await card.getByRole('button', { name: '评论 1' }).click();
  await card.getByRole('article').waitFor();
  await press(page, `沙发 ${text}`);
  await send(page);
  await page.locator('.guardian-input--active').waitFor({ state: 'detached' });
  await card.getByRole('button', { name: '评论 1' }).waitFor();
  expect(await stored('post_comments', `沙发 ${text}`)).toHaveLength(1);

  const { thread_id } = await world.callAs<{ thread_id: string }>(
    account,
    'POST',
    `/api/social/threads/direct/${friend.profileId}`,
  );
  await open(`/dm/${thread_id}`);
  await page.getByText('你只能发送 1 条私信').waitFor();
  await page.getByRole('textbox').fill('在吗');
  await world.addFault({ path: '/rest/v1/rpc/send_direct_message', cut: 'answer', times: 2 });
  // Pressed once: two answers are lost, and the page has to recover without the user.
  await press(page, '发送');
  await page.getByRole('textbox', { name: '等待对方同意', disabled: true }).waitFor();
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('');
  expect(await page.locator('.thread-row-bubble').allTextContents()).toEqual(['在吗']);
  expect(pathOf(page)).toBe(`/dm/${thread_id}`);
});
