import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { normalizeWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import type { MvProject } from '@/services/mv/model/project/project';
import { newWorld, openPhone, press } from './phone';

const CLOCK_STEP_MS = 2000;
const STEP_TIMEOUT_MS = 60_000;

test('a song becomes scripts, scenes, storyboards and clips, with a second version chosen for the editor', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { page, open, crashes } = await openPhone({ account, world });
  page.setDefaultTimeout(STEP_TIMEOUT_MS);
  await page.clock.install();
  const button = (name: string) => page.getByRole('button', { name }).first();
  const confirm = () => page.getByRole('alertdialog').getByRole('button').last().click();

  /**
   * Advances the clocks of the services and of the page, which times its polls, until the element is there.
   */
  async function workUntil(element: Locator): Promise<void> {
    const isThere = async () => {
      await world.advanceClock(CLOCK_STEP_MS);
      await page.clock.fastForward(CLOCK_STEP_MS);
      return element.isVisible();
    };
    await expect.poll(isThere, { interval: 250, timeout: STEP_TIMEOUT_MS }).toBe(true);
  }

  // Every new account has this project, with a song and a direction already chosen.
  await open('/ai-mv-video');
  await button('雨夜末班车').click();
  await workUntil(page.getByText('音频结构分析完成'));
  await button('生成MV剧本').click();
  await confirm();
  await workUntil(page.locator('.mv-script-card img').nth(2));
  await page.locator('.mv-script-card').nth(1).click();
  await button('进入此分支创作').click();

  // The branch's plan would replace an edit that was made before it arrived.
  await page.getByRole('button', { name: '确认片段计划', disabled: false }).waitFor();
  const boundary = page.getByRole('slider').first();
  const boundaryBefore = await boundary.inputValue();
  await boundary.press('ArrowRight');
  expect(await boundary.inputValue()).not.toBe(boundaryBefore);
  await button('确认片段计划').click();
  await button('片段计划已确认').waitFor();
  await button('生成主角定妆图').click();
  await workUntil(page.getByRole('button', { name: '选定主角', exact: true, disabled: false }).first());
  await press(page, '选定主角');
  await button('生成场景图').click();
  await workUntil(button('进入分镜头设计'));
  await press(page, '进入分镜头设计');

  const shots = page.getByRole('article');
  await shots.first().waitFor();
  // The cards appear one after another, so the expected number comes from the server.
  const { projects } = await world.callAs<{ projects: MvProject[] }>(
    account,
    'GET',
    '/api/mv-video/projects',
  );
  const shotCount = normalizeWorkflowDraft(projects[0]!.metadata)!.storyboards.length;
  // After a reload, the page follows the jobs that the server has accepted.
  await page.reload();
  await button('雨夜末班车').click();
  await workUntil(page.getByText(new RegExp(`^已选 \\d+ / ${shotCount}$`)));
  await page.getByLabel('选择全部可用分镜').check();
  await press(page, '进入视频生成');
  await page.getByRole('navigation').getByRole('button', { name: '视频生成' }).click();
  await workUntil(page.getByText(`${shotCount}/${shotCount}`, { exact: true }));

  await press(page, '返回分镜');
  await button('创建新分镜').click();
  await shots.first().getByLabel('分辨率').selectOption('1080p');
  await press(page, '保存修改');
  await press(page, '重新生成视频');
  await page.getByRole('dialog').getByRole('button', { name: '重新生成视频' }).click();
  await press(page, '下一个视频版本');
  const second = shots.filter({ hasText: '版本 2' });
  await workUntil(second.getByText('已完成'));
  await second.getByText('1080p').waitFor();
  await press(page, '选定版本');
  await second.getByRole('button', { name: '已选定版本' }).waitFor();
  const videoSeconds = () => second.locator('video').evaluate((video: HTMLVideoElement) => video.duration);
  await expect.poll(videoSeconds, { timeout: STEP_TIMEOUT_MS }).toBeGreaterThanOrEqual(5);

  const vaultPath = '/api/mv-video-generation/vault?category=mv_materials';
  expect((await world.callAs<{ items: unknown[] }>(account, 'GET', vaultPath)).items).toHaveLength(
    shotCount + 1,
  );
  await press(page, 'MV编辑台');
  await page.waitForURL(/\/ai-mv-video\/editor\/[\w-]+\?branch=[\w-]+$/);
  expect(crashes).toEqual([]);
});
