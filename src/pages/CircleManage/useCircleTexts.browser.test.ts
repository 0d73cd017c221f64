import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { act, createElement } from 'react';
import { expect, test, vi } from 'vitest';
import { createCircle, updateCircle } from '@/services/social/circleRequests';
import { type Circle, fetchCircle } from '@/services/social/circles';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { useCircleTexts } from './useCircleTexts';

async function openTexts() {
  const { profileId } = await signInAsNewAccount();
  const circleId = await createCircle({ name: '灯塔', tags: [], visibility: 'public' });
  const circle = await fetchCircle(circleId);
  const { result } = renderHook(
    (shown: Circle | null) => useCircleTexts(circleId, shown),
    circle,
    (content) =>
      createElement(AuthContext, { value: { user: { id: profileId } } as AuthContextValue }, content),
  );
  const type = (text: string) => act(() => result.current.editText('announcement', text));
  const save = (replacesOther = false) => result.current.saveText('announcement', replacesOther);
  return { circleId, result, type, save };
}

test("a text that ends with a space and is continued while it is saved isn't taken for another phone's", async () => {
  const { circleId, result, type, save } = await openTexts();
  await world.addFault({ method: 'PATCH', path: '/api/circles/*', held: true, times: 1 });
  type('今晚 ');
  const first = save();
  await expect.poll(async () => (await world.calls()).map(({ method }) => method)).toContain('PATCH');
  type('今晚 八点');
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  await world.letGo();
  await first;
  await save();
  expect(result.current.conflict).toBeNull();
  expect(await fetchCircle(circleId)).toMatchObject({ announcement: '今晚 八点' });
});

test('the choice to replace a text holds after a failed save, until another one is saved elsewhere', async () => {
  const { circleId, result, type, save } = await openTexts();
  const saveElsewhere = (announcement: string) => updateCircle(circleId, { announcement });
  type('今晚八点');
  await saveElsewhere('明天见');
  await act(() => save());
  expect(result.current.conflict).toBe('announcement');

  await world.addFault({ method: 'PATCH', path: '/api/circles/*', status: 403, times: 1 });
  await act(() => expect(save(true)).rejects.toThrow());
  await world.addFault({ method: 'PATCH', path: '/api/circles/*', cut: 'answer', times: 2 });
  await act(() => expect(save()).rejects.toThrow());
  // As it was before the first edit.
  type('');
  type('今晚八点，灯塔下');
  await world.addFault({ method: 'PATCH', path: '/api/circles/*', status: 403, times: 1 });
  await act(() => expect(save()).rejects.toThrow());
  expect(result.current.conflict).toBeNull();

  await saveElsewhere('后天见');
  await act(() => save());
  expect(result.current.conflict).toBe('announcement');
});
