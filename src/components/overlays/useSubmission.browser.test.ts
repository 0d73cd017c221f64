import { renderHook } from '@testing/renderHook';
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { useSubmission } from './useSubmission';

test.each([
  { answer: 'accepted', isLeft: false, told: [], passing: false, closed: 1 },
  { answer: 'accepted', isLeft: true, told: [], passing: false, closed: 0 },
  { answer: 'refused', isLeft: false, told: [['refused']], passing: false, closed: 0 },
  { answer: 'refused', isLeft: true, told: [], passing: true, closed: 0 },
])('$answer, left meanwhile: $isLeft', async ({ answer, isLeft, told, passing, closed }) => {
  const tell = vi.fn();
  const onDone = vi.fn();
  const { result, unmount } = renderHook(() => useSubmission(tell, String), undefined);
  let settle = () => {};
  const send = vi.fn(
    () =>
      new Promise<void>((accept, refuse) => {
        settle = answer === 'accepted' ? accept : () => refuse(answer);
      }),
  );
  let submission: Promise<boolean>;
  act(() => {
    submission = result.current.submit(send, onDone);
  });
  expect(result.current.isSubmitting).toBe(true);
  await result.current.submit(send);
  if (isLeft) unmount();
  settle();
  expect(await act(() => submission)).toBe(answer === 'accepted');
  expect(send).toHaveBeenCalledOnce();
  expect(tell.mock.calls).toEqual(told);
  expect(onDone).toHaveBeenCalledTimes(closed);
  expect(document.querySelector('.simple-tip')?.textContent === 'refused').toBe(passing);
});
