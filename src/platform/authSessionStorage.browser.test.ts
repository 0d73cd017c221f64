import { simulatePhoneShell } from '@testing/phoneShell';
import { expect, test, vi } from 'vitest';

const shell = simulatePhoneShell();
const { authSessionStorage } = await import('./authSessionStorage');
const {
  clearStoredSession,
  getAccessTokenSnapshot,
  readAuthSnapshot,

  writeStoredSession,
} = await import('./storedSession');
const { SESSION_STORAGE_KEY } = await import('./sessionShapes');

const SIGN_IN = JSON.stringify({ access_token: 'from an earlier build', user: { id: 'u' } });

test('a sign-in of an earlier build moves into the secure store, with one read for all', async () => {
  localStorage.setItem(SESSION_STORAGE_KEY, SIGN_IN);
  expect(readAuthSnapshot()).toBeNull();
  const read = () => authSessionStorage.getItem(SESSION_STORAGE_KEY);
  expect(await Promise.all([read(), read()])).toEqual([SIGN_IN, SIGN_IN]);
  expect(shell.calls('SecureStoragePlugin.get')).toHaveLength(1);
  expect(shell.calls('SecureStoragePlugin.set')).toEqual([{ key: SESSION_STORAGE_KEY, value: SIGN_IN }]);
  expect(localStorage.getItem(SESSION_STORAGE_KEY)).toBeNull();
  expect(readAuthSnapshot()).toMatchObject({ authUid: 'u', accessToken: 'from an earlier build' });
});

test('a store that fails reads as empty until something is written', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  shell.answer('SecureStoragePlugin.get', { refuses: 'keystore locked' });
  shell.answer('SecureStoragePlugin.keys', { refuses: 'keystore locked' });
  expect(await authSessionStorage.getItem('locked')).toBeNull();
  expect(error).toHaveBeenCalledOnce();
  await authSessionStorage.setItem('locked', 'text');
  expect(await authSessionStorage.getItem('locked')).toBe('text');
  error.mockRestore();
});

test('a failed removal is reported, and the token is removed from memory all the same', async () => {
  await writeStoredSession(SIGN_IN);
  shell.answer('SecureStoragePlugin.remove', { refuses: 'keystore locked' });
  await expect(clearStoredSession()).rejects.toThrow();
  expect(getAccessTokenSnapshot()).toBeNull();
});
