/*
 * Exercises the chart simulator as an app page, as a standalone page and inside a host's frame.
 * Charts are first kept in the browser's localStorage, and the save button sends them to the
 * account, from where another phone can load them. The tests compare chart names in card order,
 * which shows creation, merging, sorting and undo together. Where two phones share an account, a
 * held request fixes the order of their reads and writes.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newWorld, openPhone, press, says } from './phone';

const STANDALONE = '/life-simulator/index.html';

/**
 * The names are editable fields, so their values are read, not their text; the result follows the
 * order on the page.
 */
const names = (page: Page) =>
  page
    .locator('.life-card-name')
    .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value));

test.each(['/simulator', STANDALONE])('%s creates, edits, merges, reorders and undoes', async (path) => {
  const world = newWorld();
  const { page, open, crashes } = await openPhone({ world, account: await world.createAccount() });
  await open(path);
  for (const name of ['新建图表', '创建', '新建图表']) await press(page, name);
  // Typed key by key with a comma as the decimal sign; the stored value checked below must be the
  // number 30.5.
  await page.getByLabel('结束时间').pressSequentially('30,5');
  // A press beside the dialog doesn't discard what was typed.
  await page.mouse.click(5, 5);
  await press(page, '继续编辑');
  await press(page, '创建');
  await page.waitForFunction(() => localStorage.getItem('life_sim_data_v4')?.includes('"rangeEnd":30.5'));
  await page.locator('.life-canvas canvas').first().dblclick();
  await press(page, '确认');
  await press(page, '管理 (2)');
  const value = page.getByRole('dialog').getByLabel('幅度').first();
  // Not a number the field accepts, so saving must keep the dialog open and put the focus on the
  // faulty field. The full-width "－１２" below is accepted and comes back as "-12".
  await value.fill('十二');
  await press(page, '保存修改');
  await page.locator('[aria-invalid=true]:focus').waitFor();
  await value.fill('－１２');
  await press(page, '保存修改');
  await press(page, '管理 (2)');
  expect(await value.inputValue()).toBe('-12');
  await page.getByRole('dialog').getByTitle('删除').first().click();
  await press(page, '保存修改');
  // Deleting one of two points leaves one, and the untouched chart has one as well, hence two
  // buttons with this label.
  await expect.poll(() => page.getByRole('button', { name: '管理 (1)' }).count()).toBe(2);

  await press(page, '叠加合并');
  // The order of picking decides the merged name: 2 first, then 1, gives "图表 2 + 图表 1".
  for (const name of ['图表 2', '图表 1']) await page.getByRole('dialog').getByText(name).click();
  await press(page, '合并生成');
  await page.getByTitle('长按拖动排序').first().dragTo(page.locator('.life-card').nth(1));
  await expect.poll(() => names(page)).toEqual(['图表 2', '图表 1', '图表 2 + 图表 1']);

  // Switches to the other of the two pages, so undoing the move there shows that both share the
  // charts and their undo history.
  await open(path === STANDALONE ? '/simulator' : STANDALONE);
  await press(page, '撤销');
  await expect.poll(() => names(page)).toEqual(['图表 1', '图表 2', '图表 2 + 图表 1']);
  await press(page, '说明');
  await page.getByText('探索启发').waitFor();
  expect(crashes).toEqual([]);
});

test('finds saved charts on a second device', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { page, open } = await openPhone({ world, account });
  await open('/simulator');
  for (const name of ['新建图表', '创建', '全局保存']) await press(page, name);
  // The second phone may open only after the save has been noted as synced, or it could load an
  // account without charts.
  await page.waitForFunction(() => localStorage.getItem('life_sim_synced_v1'));

  const second = await openPhone({ world, account });
  await second.open('/simulator');
  await expect.poll(() => names(second.page)).toEqual(['图表 1']);
});

test('two phones that save at once keep the charts of both, and ask about points that both have changed', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const [first, second] = [await openPhone({ world, account }), await openPhone({ world, account })];
  for (const [{ page, open }, name] of [
    [first, '我自己'],
    [second, '姐姐'],
  ] as const) {
    await open('/simulator');
    await press(page, '新建图表');
    await page.getByLabel('图表名称').last().fill(name);
    await press(page, '创建');
  }
  // The first phone saves between the second one's read and write.
  await world.addFault({ method: 'GET', path: '*life_simulator_data*', held: true, times: 1 });
  await press(second.page, '全局保存');
  const profileCalls = async () =>
    (await world.calls()).filter(({ path }) => path.includes('life_simulator_data'));
  // The second phone is now stuck in its read, with nothing written yet. The fault is spent on
  // that request, so the first phone's own read passes.
  await expect.poll(profileCalls).toHaveLength(1);
  await press(first.page, '全局保存');
  await expect
    .poll(async () => (await profileCalls()).at(-1))
    .toMatchObject({ method: 'PATCH', status: 200 });
  await world.letGo();
  // The page is never really hidden, so the event alone imitates the user's return and makes the
  // phone fetch again.
  const comeBack = () => first.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  // The second phone must notice the write that came in between and merge it: its own chart comes
  // first, the other's after it.
  await expect.poll(() => names(second.page)).toEqual(['姐姐', '我自己']);
  await says(second.page, '已同步 ✓');
  await comeBack();
  await expect.poll(() => names(first.page)).toEqual(['姐姐', '我自己']);

  await first.page.getByRole('button', { name: '管理 (1)' }).first().click();
  // The open dialog holds one point now. The same locator counts two at the end, once the other
  // phone's version has been taken over.
  const value = first.page.getByRole('dialog').getByLabel('幅度');
  await value.fill('7');
  await second.page.getByRole('button', { name: '添加点' }).first().click();
  await second.page.getByLabel('时间 (年.月)').fill('30.5');
  await second.page.getByLabel('幅度 (数值)').fill('5');
  for (const name of ['确认', '全局保存']) await press(second.page, name);
  await says(second.page, '已同步 ✓');
  await comeBack();
  // The new point must have reached this phone while its dialog still holds the unsaved 7; only
  // then does saving meet a conflict.
  await first.page.getByText('管理 (2)').waitFor();
  await press(first.page, '保存修改');
  await press(first.page, '改用另一份');
  await expect.poll(() => value.count()).toBe(2);
});

test('boots from a host once, and sends it one save at a time', async () => {
  const { page, open } = await openPhone();
  await open('/life-simulator/guide.html');
  const received = await page.evaluateHandle((source) => {
    const types: string[] = [];
    const frame = Object.assign(document.createElement('iframe'), {
      src: source,
      width: '380',
      height: '700',
    });
    // The listener is in place before the frame is attached, so its ready message can't be missed.
    // The host answers with two different sets of data, and only the first may take effect.
    addEventListener('message', ({ data }) => {
      types.push(data.type);
      if (data.type !== 'VESARO_SIMULATOR_READY') return;
      for (const [name, theme] of [
        ['<b>first</b>', 'light'],
        ['second', 'dark'],
      ]) {
        const payload = { theme, data: { charts: [{ id: 'c1', name }] } };
        frame.contentWindow?.postMessage({ type: 'VESARO_SIMULATOR_INIT', payload }, location.origin);
      }
    });
    document.body.replaceChildren(frame);
    return types;
  }, STANDALONE);

  const frame = page.frameLocator('iframe');
  await frame.locator('html[data-theme="platinum"]').waitFor({ state: 'attached' });
  // The name must appear literally, with its tags as text, and the second set must not have
  // replaced it.
  expect(await frame.getByLabel('图表名称').inputValue()).toBe('<b>first</b>');
  for (const name of ['全局保存', '全局保存', '切换主题']) await frame.getByRole('button', { name }).click();
  // The host never confirms the first save, so the second press must send nothing. The theme
  // message comes last and would follow any extra save, which makes the exact list conclusive.
  await expect
    .poll(() => received.jsonValue())
    .toEqual(['VESARO_SIMULATOR_READY', 'VESARO_SIMULATOR_SAVE', 'VESARO_SIMULATOR_THEME_TOGGLE']);
});
