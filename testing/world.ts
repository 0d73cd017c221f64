import { expect, inject } from 'vitest';
import { BACKEND_URL } from '@/platform/settings';
import { clearStoredSession, writeStoredSession } from '@/platform/storedSession';
import { cloudWorld, type TestAccount } from '../cloud/controls/client';

/** The controls for this test file's view of the local services. */
export const world = cloudWorld(inject('cloudPort'), new URL(BACKEND_URL).hostname.split('.')[0]);

/** Creates an account and signs it in on this page. */
export async function signInAsNewAccount(
  ...options: Parameters<typeof world.createAccount>
): Promise<TestAccount> {
  const account = await world.createAccount(...options);
  await signInAs(account);
  return account;
}

export const signInAs = (account: TestAccount): Promise<void> =>
  writeStoredSession(JSON.stringify(account.session));

/** Waits until the services have received a call whose path begins with `path`. */
export const untilCalled = (path: string): Promise<void> =>
  expect.poll(async () => (await world.calls()).some((call) => call.path.startsWith(path))).toBe(true);

export const signOutOfPage = clearStoredSession;
