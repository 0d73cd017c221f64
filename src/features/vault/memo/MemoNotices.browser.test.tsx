import { mount } from '@testing/renderHook';
import { signInAsNewAccount } from '@testing/world';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { getDiaryEntriesRaw, upsertDiaryEntries } from '@/services/memo/diaryStore';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { useDiaryEntries } from '../useDiaryEntries';
import { MemoNotices } from './MemoNotices';

const Notices = () => <MemoNotices entries={useDiaryEntries().entries} />;

test('a memo that was deleted elsewhere is kept as a new one, and joined texts are announced once', async () => {
  const { session } = await signInAsNewAccount();
  await upsertDiaryEntries([
    { id: 'deleted', title: '海', text: '大风', textUnsent: true, isDeletedElsewhere: true },
    { id: 'joined', title: '山', text: '雨。雪。', isTextJoined: true },
  ]);
  mount(
    <AuthContext value={{ user: session.user } as unknown as AuthContextValue}>
      <Notices />
    </AuthContext>,
  );
  const dialog = page.getByRole('alertdialog');
  await expect.element(dialog).toHaveTextContent('「海」已在另一台设备上删除');
  await dialog.getByRole('button', { name: '存为新的' }).click();
  await expect.element(dialog).toHaveTextContent('「山」在另一台设备上也改过');
  expect(getDiaryEntriesRaw()[0]).toMatchObject({
    id: expect.stringMatching(/^[\da-f-]{36}$/),
    text: '大风',
  });
  await dialog.getByRole('button').click();
  await expect.element(dialog).not.toBeInTheDocument();
});
