import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { act, createElement } from 'react';
import { expect, test, vi } from 'vitest';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { usePostMarks } from './usePostMarks';

test('a list that is read while a like is being saved is read again', async () => {
  const { profileId } = await signInAsNewAccount();
  const auth = { profile: { id: profileId } } as AuthContextValue;
  const { result } = renderHook(
    () => usePostMarks([], () => {}),
    undefined,
    (content) => createElement(AuthContext, { value: auth }, content),
  );
  await world.addFault({ path: '/rest/v1/post_likes', held: true });
  const like = () => act(() => result.current.toggleLike(crypto.randomUUID()));
  const read = vi.fn(async () => {
    if (read.mock.calls.length === 1) like();
    return [];
  });

  const reading = result.current.readPosts(read);
  await expect
    .poll(async () => (await world.calls()).map(({ path }) => path))
    .toContainEqual(expect.stringContaining('/post_likes'));
  expect(read).toHaveBeenCalledOnce();
  await act(() => world.letGo());
  await reading;
  expect(read).toHaveBeenCalledTimes(2);
});
