/*
 * Checks that a save is refused when the signed-in account is no longer the one that the form was
 * opened for.
 */
import { signInAsNewAccount } from '@testing/world';
import { expect, test } from 'vitest';
import type { AuthContextValue } from '@/state/auth';
import { saveProfileEdits } from './saveProfileEdits';

test('edits are not reported as saved when somebody else has signed in during the uploads', async () => {
  const { session } = await signInAsNewAccount();
  const auth = { user: session.user, profile: { bio: '' }, updateProfile: async () => {} };
  await signInAsNewAccount();
  // The bio must differ from the stored one: without any edit the save would return before
  // checking the token.
  const form = { shownName: '', name: '', bio: '写了很久的介绍', resent: { name: false, bio: false } };
  const saving = saveProfileEdits(form, auth as unknown as AuthContextValue, () => {});
  await expect(saving).rejects.toThrow('重新登录');
});
