import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { press } from './phone';
import { signedInPhone } from './signedInPhone';

const newcomerPhone = () => signedInPhone({ displayName: '阿岚', reducedMotion: 'reduce' });

const wheel = (page: Page, name: string) => page.getByRole('spinbutton', { name, exact: true });

const untilWheelShows = (page: Page, name: string, text: string) =>
  wheel(page, name).locator('.is-selected').getByText(text, { exact: true }).waitFor();

async function turn(page: Page, name: string, text: string): Promise<void> {
  await wheel(page, name)
    .getByText(text, { exact: true })
    .evaluate((row: HTMLElement) => {
      const list = row.parentElement!;
      list.scrollTop = row.offsetTop + (row.offsetHeight - list.clientHeight) / 2;
    });
  await untilWheelShows(page, name, text);
}

it('takes birth data on the wheels, and saves them only with a chart', async () => {
  const { page, open, world, crashes } = await newcomerPhone();
  await open('/profile');
  await turn(page, '年', '1990');
  await turn(page, '日', '31');
  await turn(page, '月', '2月');
  await untilWheelShows(page, '日', '28');
  await turn(page, '月', '5月');
  await untilWheelShows(page, '日', '31');
  await page.getByText('双子座').waitFor();

  await world.addFault({
    path: '/api/bazi/calculate',
    status: 422,
    body: { detail: 'error_bazi_failed' },
    times: 1,
  });
  await press(page, '确认无误');
  await page.getByRole('alert').getByText('BAZI 生成失败').waitFor();
  await press(page, '确认无误');
  await page.waitForURL(/soul-archive/);

  await open('/profile?from=edit');
  await untilWheelShows(page, '年', '1990');
  await untilWheelShows(page, '日', '31');
  expect(crashes).toEqual([]);
});

it('shows the birth data that another device has saved before it replaces them', async () => {
  const birth = { birth_year: 1990, birth_month: 5, birth_day: 31, birth_calendar: 'solar', gender: 1 };
  const profile = { ...birth, birth_hour: 12, birth_minute: 0, birth_timezone: 'Asia/Shanghai' };
  const { page, open, world, account } = await signedInPhone({ reducedMotion: 'reduce', profile });
  await open('/profile?from=edit');
  await turn(page, '年', '1991');
  await world.updateProfile(account, { birth_year: 1989, birth_hour: 8, gender: 0 });
  await press(page, '确认无误');
  await page.getByRole('alert').getByText('1989/05/31 08:00 · ☉ 阳历 · ♀ 女').waitFor();
  await untilWheelShows(page, '年', '1991');
  await press(page, '确认无误');
  await page.waitForURL(/soul-archive/);
});

it('advances the invitation task when a friend enters the code', async () => {
  const inviter = await newcomerPhone();
  await inviter.open('/task-center');
  const code = await inviter.page.locator('.task-code strong').innerText();

  const friend = await newcomerPhone();
  await friend.open('/task-center');
  await friend.page.getByRole('textbox').fill(code.toLowerCase());
  await press(friend.page, '确认绑定');
  await friend.page.getByRole('textbox').waitFor({ state: 'detached' });

  await inviter.page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await inviter.page.getByRole('heading', { name: /已成功 1 \// }).waitFor();
  await inviter.page.getByText('已发放').waitFor();
});

it('sends a cooperation application from the framed page, with one key for every attempt', async () => {
  const { page, open, world } = await newcomerPhone();
  const keys: (string | undefined)[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/cooperation-applications')) keys.push(request.headers()['idempotency-key']);
  });
  await open('/cooperation-view');
  const frame = page.frameLocator('iframe');
  const submit = frame.getByRole('button', { name: '提交申请' });
  await frame.getByRole('button', { name: '方案设计' }).click();
  await frame.getByLabel('账号名称').fill('<b>夜航</b>');
  await frame.getByLabel('微信 / 手机 / 邮箱').fill('yehang');
  await frame.getByLabel('方案详细描述').fill('每周一首');
  await frame.getByRole('button', { name: '删除流程 1' }).click();
  await page.reload();
  await frame.getByRole('button', { name: '方案设计' }).click();
  await frame.getByText('音乐类博主 · <b>夜航</b> · 未填写账号定位').waitFor();
  await submit.click();
  await frame.locator('.coop-field-error').getByText('请至少选择一个计划发布的平台。').waitFor();

  await frame.getByLabel('抖音').check();
  await frame.getByLabel('桌宠制作额度').check();
  await frame.getByLabel('账号名称').press('Enter');
  await world.addFault({
    path: '/api/public/cooperation',
    status: 503,
    body: { detail: '稍后再试' },
    times: 1,
  });
  await submit.click();
  await frame.getByText('稍后再试').waitFor();
  await submit.click();
  await frame.getByText(/申请已提交，编号：CO\d+。/).waitFor();
  expect(keys).toEqual([expect.any(String), keys[0]]);

  await frame.locator('body').evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError');
    };
  });
  await frame.getByLabel('账号名称').fill('晨航');
  await frame.getByText('填写的内容无法保留').waitFor();
});

it('walks a newcomer to the journey’s first step, which leads to the studio', async () => {
  const { page, open, crashes } = await newcomerPhone();
  await open('/music-journey');
  await press(page, '去创作歌曲 →');
  await page.waitForURL(/music-studio/);
  expect(crashes).toEqual([]);
});
