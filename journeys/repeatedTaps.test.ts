/*
 * Reproduces input that fill and click skip: words still being composed, and taps in quick
 * succession. compose and tapRepeatedly send it through DevTools sessions, and the tests then
 * count requests, list items or steps to see which taps had an effect. The sign-in test works
 * differently: it holds the server's answer and clicks elsewhere in the meantime.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { agreedEarlier, openPhone, type Phone, press, says } from './phone';
import { signedInPhone } from './signedInPhone';

const OTHER_WAYS = '使用密码或邮箱登录、注册';

/** Types like an input method that composes words: each letter replaces the whole composition so far. */
async function compose({ page }: Phone, word: string): Promise<void> {
  const keyboard = await page.context().newCDPSession(page);
  // For "nobody" this sends "n", "no", "nob" and so on. The text stays provisional until
  // insertText commits the whole word.
  for (let length = 1; length <= word.length; length++) {
    const text = word.slice(0, length);
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: length, selectionEnd: length });
  }
  await keyboard.send('Input.insertText', { text: word });
}

test('a wrong invitation code from a Chinese keyboard is reported at the first tap', async () => {
  const phone = await openPhone({ stored: agreedEarlier });
  const { page, open, sent } = phone;
  await open('/auth');
  await press(page, OTHER_WAYS);
  await page.getByRole('tab', { name: '注 册' }).click();
  await page.getByLabel('DISPLAY NAME').fill('新星');
  await page.getByLabel('EMAIL').fill('nova@example.com');
  await page.getByLabel('PASSWORD', { exact: true }).fill('secret-123');
  await page.getByLabel('CONFIRM PASSWORD').fill('secret-123');
  await page.getByRole('checkbox').check();
  const invitation = page.getByLabel('邀请码');
  await invitation.focus();
  await compose(phone, 'nobody');
  // Typed in small letters, the word has to arrive in capitals, with no letter doubled or lost by
  // the composition.
  expect(await invitation.inputValue()).toBe('NOBODY');

  await press(page, '注册账号');
  await says(page, '邀请码无效');
  expect((await sent()).filter((call) => call.includes('invitations'))).toHaveLength(1);
});

test('impatient taps during a slow sign-in do not undo it', async () => {
  const { page, open, world, crashes } = await openPhone({ stored: agreedEarlier });
  const { email, password } = await world.createAccount();
  await open('/auth');
  await page.getByRole('button', { name: '《VESARO 隐私政策》' }).waitFor();
  await press(page, OTHER_WAYS);
  await page.getByLabel('手机号 / 邮箱').fill(email!);
  await page.getByLabel('PASSWORD').fill(password);
  await page.getByRole('checkbox').check();
  await world.addFault({ path: '/auth/v1/token', held: true });
  await press(page, '登 录');
  // A forced click doesn't wait for the tab to be enabled or uncovered. A normal one might wait
  // for the end of the sign-in, which comes only after letGo.
  await page.getByRole('tab', { name: '手机号' }).click({ force: true });
  await world.letGo();
  await page.waitForURL('**/discover-v2');
  expect(crashes).toEqual([]);
});

/** Taps with a finger every 160 ms. The page takes the times from the taps, so a busy machine changes nothing. */
async function tapRepeatedly({ page }: Phone, target: Locator, taps: number): Promise<void> {
  // A trial click scrolls to the target and waits until it can be clicked, but doesn't click. The
  // point measured next stays fixed, so later taps hit whatever has appeared there by then.
  await target.click({ trial: true });
  const box = (await target.boundingBox())!;
  const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
  const finger = await page.context().newCDPSession(page);
  const startMs = Date.now();
  for (let count = 0; count < taps; count++) {
    // DevTools expects seconds: three taps are stamped 0, 0.16 and 0.32 s after the start.
    const timestamp = (startMs + count * 160) / 1000;
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp });
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
  }
}

test('a double tap neither leaves two pages nor touches the question that it opens, but steps and choices count every tap', async () => {
  const phone = await signedInPhone();
  const { page, open } = phone;
  await open('/ai-mv-video');
  const project = page.getByRole('listitem');
  await project.getByRole('button').first().click();
  await page.getByRole('heading', { name: '歌曲' }).first().waitFor();
  await tapRepeatedly(phone, page.getByRole('button', { name: 'back' }), 2);
  // The first tap opens the question and the one or two others land on top of it. The question
  // must still be there for the cancel button to be pressed.
  for (const taps of [2, 3]) {
    await project.getByRole('button', { name: '项目设置' }).click();
    await tapRepeatedly(phone, project.getByRole('menuitem', { name: '删除' }), taps);
    await press(page, '取消');
  }
  expect(await project.count()).toBe(1);

  await open('/vesaro-music');
  const count = () => page.getByLabel('数量', { exact: true }).textContent();
  // Two taps lead to 4, so the quantity starts at 2 if both count. Four taps down would then give
  // 0, but it stops at 1.
  await tapRepeatedly(phone, page.getByRole('button', { name: '增加数量' }), 2);
  await expect.poll(count).toBe('4');
  await tapRepeatedly(phone, page.getByRole('button', { name: '减少数量' }), 4);
  await expect.poll(count).toBe('1');

  await open('/music-mv');
  await page.getByRole('button', { name: /^播放/ }).first().click();
  await tapRepeatedly(phone, page.getByRole('button', { name: '列表循环' }), 2);
  await page.getByRole('button', { name: '随机播放' }).waitFor();
});
