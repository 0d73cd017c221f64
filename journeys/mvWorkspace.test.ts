import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { newWorld, openPhone, pathOf, press } from './phone';

const briefOf = (page: Page) => page.getByRole('textbox', { name: '创意描述' });

test('a new MV project gets its song and direction, opens on a second phone, and is published and deleted', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  await world.fillVault(account);
  const { page, open, crashes } = await openPhone({ account, world });
  await open('/ai-mv-video');
  await press(page, '新建项目');
  await page.getByLabel('项目名称').fill('夏夜');
  await page.getByLabel('项目简介').fill('海边的告别');
  await press(page, '创建项目');

  await press(page, '音乐仓库');
  await page.getByRole('dialog').getByRole('button', { name: '写给夏天的信' }).click();
  await expect
    .poll(async () => (await world.calls()).some(({ path }) => path.includes('/audio-analysis/tasks/')))
    .toBe(true);
  await world.advanceClock(10_000);
  await page.getByText('音频结构分析完成').waitFor();

  // The back gesture closes a direction's details, but doesn't leave the project.
  const direction = page.getByRole('button', { name: /节奏卡点型/ });
  await direction.click();
  await page.getByRole('dialog', { name: '节奏卡点型' }).waitFor();
  await page.goBack();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await direction.click();
  await press(page, '选定方向');

  // Changes that can't be saved when the project is left are saved once the device is online again.
  const projectsPath = '/api/mv-video/projects';
  await world.addFault({ method: 'PATCH', path: projectsPath, cut: true });
  await briefOf(page).fill('烟火下的最后一支舞');
  await press(page, 'back');
  await page.getByRole('button', { name: '夏夜' }).waitFor();
  await world.clearFaults();
  const readProjects = () =>
    world.callAs<{ projects: { id: string; metadata: object }[] }>(account, 'GET', projectsPath);
  await expect.poll(async () => JSON.stringify(await readProjects())).toContain('最后一支舞');

  const { projects } = await readProjects();
  const second = await openPhone({ account, world });
  await second.open(`/ai-mv-video?project=${projects[0]?.id}`);
  await second.page.getByText('音频结构分析完成').waitFor();
  expect(await briefOf(second.page).inputValue()).toBe('烟火下的最后一支舞');
  await second.page.getByRole('button', { name: /节奏卡点型/, pressed: true }).waitFor();
  await press(second.page, 'back');
  await second.page.waitForURL(({ search }) => search === '');
  await second.page.getByRole('heading', { name: '已创建项目' }).waitFor();

  const card = page.getByRole('listitem').filter({ hasText: '夏夜' });
  const choose = async (name: string) => {
    await card.getByRole('button', { name: '项目设置' }).click();
    await card.getByRole('menuitem', { name }).click();
  };
  await choose('发布');
  await card.getByText('已发布').waitFor();
  await choose('删除');
  await press(page, '删除');
  await card.waitFor({ state: 'detached' });
  expect(pathOf(page)).toBe('/ai-mv-video');
  expect([...crashes, ...second.crashes]).toEqual([]);
});

test('of two phones with one project open, the later save asks which text to keep', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const openProject = async () => {
    const { page, open } = await openPhone({ account, world });
    await open('/ai-mv-video');
    await page.getByRole('button', { name: '雨夜末班车' }).click();
    await briefOf(page).waitFor();
    return page;
  };
  const [first, second] = [await openProject(), await openProject()];
  const stored = async () => JSON.stringify(await world.callAs(account, 'GET', '/api/mv-video/projects'));
  // An online phone may show the other's text before its own is typed.
  await second.context().setOffline(true);
  await briefOf(first).fill('第一部手机写的');
  await expect.poll(stored).toContain('第一部手机写的');
  await briefOf(second).fill('第二部手机写的');
  await second.context().setOffline(false);
  await second.getByRole('alertdialog').waitFor();
  expect(await stored()).toContain('第一部手机写的');

  await first.context().setOffline(true);
  await press(second, '保留本机的');
  await expect.poll(stored).toContain('第二部手机写的');
  await briefOf(first).fill('第一部手机又写的');
  await first.context().setOffline(false);
  await press(first, '改用另一份');
  await expect.poll(() => briefOf(first).inputValue()).toBe('第二部手机写的');
});
