import { expect, test } from 'vitest';
import { mvProjectWithStoryboards } from '../testing/mvStoryboards';
import { newWorld, openPhone, press, untilHistoryRests } from './phone';
import { signedInPhone } from './signedInPhone';

test('what is being written outlives a reload, wherever it is written', async () => {
  const { page, open, world, account } = await signedInPhone({ reducedMotion: 'reduce' });
  const friend = await world.createAccount();
  const { thread_id } = await world.callAs<{ thread_id: string }>(
    account,
    'POST',
    `/api/social/threads/direct/${friend.profileId}`,
  );
  const field = page.getByRole('textbox').first();
  const text = '写到一半的一句话';

  for (const [path, opener] of [
    ['/compose'],
    [`/dm/${thread_id}`],
    ['/circle/create'],
    ['/role-chat/guardian'],
    ['/cover-studio'],
    ['/ai-mv-video/vidu'],
    ['/ai-mv-video', '新建项目'],
    ['/my', '更改个人资料'],
  ] as const) {
    await open(path);
    if (opener) await press(page, opener);
    await field.fill(text);
    await page.reload();
    if (opener) {
      // The closed dialog's history entry is taken back first, which would close the new one.
      await untilHistoryRests(page);
      await press(page, opener);
    }
    await expect.poll(() => field.inputValue(), { message: path }).toBe(text);
  }
});

test('an MV script and a storyboard under edit outlive a reload, until they are given up', async () => {
  const world = newWorld();
  const account = await world.createAccount();
  const { projectId, draft } = await mvProjectWithStoryboards(world, account);
  const { page, open } = await openPhone({ world, account, reducedMotion: 'reduce' });
  await open(`/ai-mv-video?project=${projectId}`);
  const text = '写到一半的标题';

  for (const [step, { title }, adjust, label] of [
    ['分镜头设计', draft.storyboards[0]!, '修改分镜', '分镜标题'],
    ['创作剧本', draft.generatedScripts[0]!, '调整剧本', '剧本标题'],
  ] as const) {
    const openItem = async () => {
      await page.getByRole('button', { name: step }).click();
      await page.getByRole('button', { name: title, exact: true }).first().click();
    };
    await openItem();
    await press(page, adjust);
    await page.getByLabel(label).fill(text);
    await page.reload();
    await openItem();
    expect(await page.getByLabel(label).inputValue()).toBe(text);

    await press(page, '返回');
    await press(page, '放弃');
    await openItem();
    await page.getByRole('button', { name: adjust, exact: true }).waitFor();
    await press(page, '返回');
  }
});
