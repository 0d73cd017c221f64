import { renderHook } from '@testing/renderHook';
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { useKeptEdit } from '@/state/keptState';
import { useConflictQuestion } from './useConflictQuestion';

test.each([
  ['is still saved', 'first', 'old', ['first']],
  ['is not saved over one that was typed since', 'second', 'old', []],
  ['is not saved over one from another device', 'first', 'newer', []],
])(
  'a text whose form is closed while the stored one is read %s',
  async (place, typedSince, stored, expected) => {
    const saved: string[] = [];
    let answer = (_stored: { text: string }) => {};
    const reading = new Promise<{ text: string }>((resolve) => {
      answer = resolve;
    });
    const open = () =>
      renderHook((text: string) => {
        const [value, set, , edit] = useKeptEdit(place, text);
        const [save] = useConflictQuestion(
          { text: edit },
          () => saved.push(value),
          () => reading,
        );
        return { set, save };
      }, 'old');

    const closed = open();
    act(() => closed.result.current.set('first'));
    act(() => closed.result.current.save());
    closed.unmount();
    const reopened = open();
    act(() => reopened.result.current.set(typedSince));
    await act(async () => answer({ text: stored }));
    expect(saved).toEqual(expected);
  },
);

test('a form stays busy from the read of the stored text until its own is saved', async () => {
  const answers: (() => void)[] = [];
  const answered = () => new Promise<void>((resolve) => answers.push(resolve));
  const { result } = renderHook(() => {
    const [, , , edit] = useKeptEdit('busy', 'old');
    return useConflictQuestion({ text: edit }, answered, async () => {
      await answered();
      return { text: 'old' };
    });
  }, null);
  const isBusy = () => result.current[2];
  act(() => result.current[0]());
  expect(isBusy()).toBe(true);
  await act(async () => answers[0]!());
  expect([answers.length, isBusy()]).toEqual([2, true]);
  await act(async () => answers[1]!());
  expect(isBusy()).toBe(false);
});

test('a form whose stored text is read for too long is saved without it, and the late text is not shown', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const save = vi.fn();
  let isAwaited = () => true;
  const { result } = renderHook(() => {
    const [, , , edit] = useKeptEdit('hanging', 'old');
    return useConflictQuestion({ text: edit }, save, (isOpen) => {
      isAwaited = isOpen;
      return new Promise(() => {});
    });
  }, null);
  act(() => result.current[0]());
  expect([isAwaited(), save.mock.calls.length]).toEqual([true, 0]);
  await act(() => vi.advanceTimersByTimeAsync(3000));
  expect([isAwaited(), save.mock.calls.length]).toEqual([false, 1]);
});
