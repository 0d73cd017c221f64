import { uploadMemo } from '@testing/memos';
import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount } from '@testing/world';
import { act } from 'react';
import { expect, test } from 'vitest';
import { getDiaryEntriesRaw, upsertDiaryEntries } from '@/services/memo/diaryStore';
import { putVaultMemo } from '@/services/vault/vaultItems';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { useDiaryEntries } from './useDiaryEntries';

test('a new phone lists what the server has, newest first, and an edited text is stored', async () => {
  const { session } = await signInAsNewAccount();
  await upsertDiaryEntries([
    { id: 'deleted elsewhere', createdAt: '2024-05-01T00:00:00Z' },
    { id: 'offline', createdAt: '2024-04-01T00:00:00Z', pendingSync: true },
  ]);
  const newest = await uploadMemo({ body: '风很大' });
  const auth = { user: session.user } as unknown as AuthContextValue;
  const { result, rerender } = renderHook(useDiaryEntries, { isNeeded: false }, (content) => (
    <AuthContext value={auth}>{content}</AuthContext>
  ));
  expect(result.current.entries).toEqual([]);
  rerender({ isNeeded: true });
  await expect.poll(() => result.current.entries.map(({ id }) => id)).toEqual([newest, 'offline']);

  // Another device edits it.
  await putVaultMemo(newest, { module: 'diary', title: null, body: '风小了', image_url: null, metadata: {} });
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => result.current.entries[0]?.text).toBe('风小了');

  act(() => result.current.editEntry(newest, '风停了'));
  expect(result.current.entries[0]).toMatchObject({ text: '风停了' });
  expect(getDiaryEntriesRaw().find(({ id }) => id === newest)).toMatchObject({ text: '风停了' });
});
