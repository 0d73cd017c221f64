/*
 * Follows chats with several roles through answers that come late, fail or contain markup. The
 * log's aria-busy attribute tells when an answer is complete, and ask and answered rely on it.
 * Faults on the message path hold or reject an answer at a chosen moment. The chart tests put a
 * partly filled chart into the profile and follow it from the detail page into an iframe.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { pathOf, press } from './phone';
import { signedInPhone } from './signedInPhone';

const MESSAGES = '/api/chat/role/messages';
/**
 * Only one of the eight characters is present, and it looks like markup. So one chart tests both
 * the placeholders for the other seven and that text from a profile is shown as text.
 */
const INCOMPLETE_CHART = { 八字: '庚午 辛巳 庚辰 癸未', 年柱: { 天干: { 天干: '<b>' } } };

const answered = (page: Page) => page.locator('[role=log][aria-busy=false]').waitFor();

async function ask(page: Page, question: string): Promise<void> {
  await page.getByRole('textbox').fill(question);
  await press(page, '发送');
  // The log isn't busy before the question is sent either, so answered could return too early
  // without this wait.
  await page.getByRole('log').getByText(question).waitFor();
  await answered(page);
}

test('the guardian answers a tapped question while the user is elsewhere, and keeps the conversation', async () => {
  const { page, open, world, crashes } = await signedInPhone();
  await open('/guardian');
  await world.addFault({ path: MESSAGES, held: true });
  // The questions from the server have replaced the built-in ones.
  const tags = page.locator('.question-sphere button');
  await tags.first().waitFor();
  await tags.getByText('陪我理一理心里的想法').waitFor({ state: 'detached' });

  // The first tag starts at the front. It never stops moving, which a normal tap would wait for.
  await tags.first().tap({ force: true });
  await page.getByRole('status', { name: '正在回复' }).waitFor();
  await page.getByRole('textbox').fill('还没写完');

  // pushState alone fires no popstate event, so one is dispatched to tell the app's router.
  // Loading the address instead would end the page and the request that is still held.
  await page.evaluate(() => {
    history.pushState(null, '', '/soul-archive');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await page.getByRole('log').waitFor({ state: 'detached' });
  await world.letGo();
  await page.goBack();
  await answered(page);
  await page.locator('.chat-markdown-strong', { hasText: '慢慢来' }).waitFor();
  // The draft was typed while the answer was pending. It has to survive both leaving the page and
  // the arrival of the answer.
  expect(await page.getByRole('textbox').inputValue()).toBe('还没写完');
  expect(await page.getByRole('log').textContent()).not.toContain('先弄清');

  await ask(page, '你好 #unsafe');
  await page.getByText('我听到了').waitFor();
  // innerHTML also covers elements and attributes that show no text.
  expect(await page.getByRole('log').innerHTML()).not.toContain('injected');

  await press(page, '返回');
  await page.reload();
  await press(page, '历史对话');
  // Two questions and two answers make four. After the reload they can't come from the page's
  // memory.
  await page.getByText('4 条对话').tap();
  await page.getByText('我听到了').waitFor();
  expect(crashes).toEqual([]);
});

test('the Bazi chart leads to its chat, which frames the chart and retries a failed answer', async () => {
  const { page, open, world, crashes } = await signedInPhone({ profile: { bazi_data: INCOMPLETE_CHART } });
  await open('/bazi-detail');
  await page.getByText('<b>').waitFor();
  expect(await page.locator('.bazi-character').allTextContents()).toEqual(['<b>', ...Array(7).fill('--')]);
  await press(page, '深入探索我的命盘');
  await page.getByText('BAZI·盲派').tap();

  await page.frameLocator('iframe').getByText('<b>').waitFor();
  expect(await page.locator('html').getAttribute('data-theme')).toBeNull();
  // Only the first request fails, so the retry gets through without any change to the faults.
  await world.addFault({ path: MESSAGES, status: 401, times: 1 });
  await press(page, '这张命盘最明显的势头在哪里？');
  await press(page, '发送');
  await press(page, '⟳ 连接中断，点击重试');
  await page.getByRole('log').getByText(INCOMPLETE_CHART.八字).waitFor();

  const divider = page.getByRole('separator');
  await divider.hover();
  await page.mouse.down();
  // The pointer ends 10 px below the top edge, in three moves, so that the page sees a drag and
  // not a single jump.
  await page.mouse.move(200, 10, { steps: 3 });
  await page.mouse.up();
  await expect.poll(() => divider.getAttribute('aria-valuenow')).toBe('15');
  expect(crashes).toEqual([]);
});

test('in the shell, the embedded chart sets the theme of the screen', async () => {
  const { page, open } = await signedInPhone({ profile: { bazi_data: INCOMPLETE_CHART }, shell: {} });
  await open('/bazi-detail');
  const frame = page.frameLocator('iframe');
  await frame.locator('.native-app').getByText('<b>').waitFor();
  // The button is inside the frame, but the attribute awaited next is on the screen around it.
  await frame.getByRole('button', { name: '墨' }).tap();
  await page.locator('.bazi-screen[data-theme=celestial]').waitFor();
});

test('chats without their subject redirect the user; the role page falls back to its own role list', async () => {
  const { page, open, world } = await signedInPhone();
  for (const [path, detour] of Object.entries({ '/bazi-chat': '/profile', '/mbti-chat': '/mbti-test' })) {
    await open(path);
    await expect.poll(() => pathOf(page)).toBe(detour);
  }

  await world.addFault({ path: '/api/role/list', status: 500 });
  await open('/role-chat/ziwei');
  await page.getByRole('heading', { name: '⭐ 紫薇斗数分析' }).waitFor();
  // This question brings about a failed answer by itself; the fault above concerns only the role
  // list, without which the heading still has to appear.
  await page.getByRole('textbox').fill('#fail');
  await page.keyboard.press('Enter');
  await page.getByText('连接暂时中断，请稍后重试').waitFor();
});
