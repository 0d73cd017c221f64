import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { act, createElement } from 'react';
import { expect, test, vi } from 'vitest';
import { createCircle, createCirclePost } from '@/services/social/circleRequests';
import { togglePostLike } from '@/services/social/postMarks';
import { fetchCirclePosts, type UserPost } from '@/services/social/posts';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { usePostMarks } from './usePostMarks';

function renderMarks(profileId: string, posts: UserPost[] = []) {
  const auth = { profile: { id: profileId } } as AuthContextValue;
  const { result } = renderHook(
    () => usePostMarks(posts, () => {}),
    undefined,
    (content) => createElement(AuthContext, { value: auth }, content),
  );
  return result;
}

test('a list that is read while a like is being saved is read again', async () => {
  const { profileId } = await signInAsNewAccount();
  const result = renderMarks(profileId);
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

test('a like from another phone shows when the posts are read again', async () => {
  const { profileId } = await signInAsNewAccount();
  const circleId = await createCircle({ name: '灯塔', tags: [], visibility: 'public' });
  await createCirclePost(circleId, '夜航', 'circle_only');
  const posts = await fetchCirclePosts(circleId);
  await world.forgetCalls();
  const result = renderMarks(profileId, posts);
  await expect
    .poll(async () => (await world.calls()).map(({ path, status }) => `${status} ${path}`))
    .toContainEqual(expect.stringMatching(/^200 .*post_likes/));

  await togglePostLike(posts[0]!.id, profileId, false);
  await act(() => result.current.readPosts(async () => posts));
  await expect.poll(() => [...result.current.likedIds]).toEqual([posts[0]!.id]);
});
