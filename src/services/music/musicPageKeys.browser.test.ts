import { fillStorage } from '@testing/fullStorage';
import { signInAs, signInAsNewAccount, signOutOfPage } from '@testing/world';
import { expect, it } from 'vitest';
import {
  clearLegacyMusicPageKeys,
  clearMusicPageKeys,
  getUserScopedItem,
  setUserScopedItem,
} from './musicPageKeys';

it('keeps and clears the form of each account apart from the others and from the unscoped key', async () => {
  await signOutOfPage();
  setUserScopedItem('vm_params', 'visitor');
  const first = await signInAsNewAccount();
  setUserScopedItem('vm_params', 'first');

  await signInAsNewAccount();
  expect(getUserScopedItem('vm_params')).toBeNull();
  setUserScopedItem('vm_params', 'second');
  setUserScopedItem('unlisted', 'kept');
  clearMusicPageKeys();
  expect([getUserScopedItem('vm_params'), getUserScopedItem('unlisted')]).toEqual([null, 'kept']);
  expect(localStorage.getItem('vm_params')).toBe('visitor');

  await signInAs(first);
  clearLegacyMusicPageKeys();
  expect([getUserScopedItem('vm_params'), localStorage.getItem('vm_params')]).toEqual(['first', null]);
});

it('tells the user when the form can’t be kept', () => {
  const onTold = fillStorage();
  setUserScopedItem('vm_params', 'typed');
  expect(onTold).toHaveBeenCalledOnce();
});
