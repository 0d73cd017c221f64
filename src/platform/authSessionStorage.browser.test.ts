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

/** Another page, too, tells this one to read everything again. */
const restart = () => window.dispatchEvent(new StorageEvent('storage'));

test('a session that was encrypted on another phone can be replaced and removed', async () => {
  window.name = `phone-keystore:{"${SESSION_STORAGE_KEY}":null}`;
  restart();
  expect(await authSessionStorage.getItem(SESSION_STORAGE_KEY)).toBeNull();
  await authSessionStorage.removeItem(SESSION_STORAGE_KEY);
  expect(window.name).toBe('phone-keystore:{}');
});

test('a keystore that loses what it is given, or is locked, leaves the session in local storage', async () => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {});
  for (const failure of [{ gives: { value: true } }, { refuses: 'keystore locked' }]) {
    shell.answer('SecureStoragePlugin.set', failure);
    const value = JSON.stringify(failure);
    await authSessionStorage.setItem('kept', value);
    restart();
    expect(await authSessionStorage.getItem('kept')).toBe(value);
  }
  warning.mockRestore();
});

test('a failed removal is reported, and the token is removed from the page all the same', async () => {
  await writeStoredSession(SIGN_IN);
  shell.answer('SecureStoragePlugin.remove', { refuses: 'keystore locked' });
  await expect(clearStoredSession()).rejects.toThrow();
  expect(getAccessTokenSnapshot()).toBeNull();
  expect(localStorage.getItem(SESSION_STORAGE_KEY)).toBeNull();
});
