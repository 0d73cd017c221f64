import { expect, test } from 'vitest';
import { press, untilHistoryRests } from './phone';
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
