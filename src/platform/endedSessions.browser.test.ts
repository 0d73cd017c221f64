import { simulatePhoneShell } from '@testing/phoneShell';
import { expect, test } from 'vitest';

simulatePhoneShell();
const { authSessionStorage } = await import('./authSessionStorage');
const { clearStoredSession, readAuthSnapshot, readStoredSession, writeStoredSession } = await import(
  './storedSession'
);
const { SESSION_STORAGE_KEY } = await import('./sessionShapes');

const signIn = (sessionId: string, turn: number) =>
  JSON.stringify({
    access_token: ['h', btoa(JSON.stringify({ session_id: sessionId, turn })), 's'].join('.'),
    user: { id: sessionId },
  });

test('a token refresh that ends after the sign-out stores nothing, whenever it writes', async () => {
  await writeStoredSession(signIn('first', 1));
  const duringSignOut = authSessionStorage.setItem(SESSION_STORAGE_KEY, signIn('first', 2));
  await clearStoredSession();
  await duringSignOut;
  await authSessionStorage.setItem(SESSION_STORAGE_KEY, signIn('first', 3));
  expect(await readStoredSession()).toBeNull();

  await authSessionStorage.setItem(SESSION_STORAGE_KEY, signIn('second', 1));
  expect(readAuthSnapshot()).toMatchObject({ authUid: 'second' });
});
