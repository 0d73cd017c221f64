import { mount, renderHook } from '@testing/renderHook';
import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { useArrivalFocus } from './useArrivalFocus';
import { useBottomNavHeight } from './useBottomNavHeight';
import { useGrowingList } from './useGrowingList';
import { type ToggleState, useOptimisticToggle } from './useOptimisticToggle';
import { useToast } from './useToast';

afterEach(() => void vi.useRealTimers());

test('a repeated toast is shown for its full time again', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { result } = renderHook(useToast<string>, 2000);
  for (let round = 0; round < 2; round += 1) {
    act(() => result.current.show('saved'));
    act(() => void vi.advanceTimersByTime(1999));
    expect(result.current.toast?.message).toBe('saved');
  }
  act(() => void vi.advanceTimersByTime(1));
  expect(result.current.toast).toBeNull();
});

function pendingLike() {
  const hook = renderHook(
    (id: string) => useOptimisticToggle({ active: false, count: 4 }, id),
    'first' as string,
  );
  let answer = (_reply: Partial<ToggleState> | Error) => {};
  const save = vi.fn(async () => {
    const reply = await new Promise<Partial<ToggleState> | Error>((resolve) => {
      answer = resolve;
    });
    if (reply instanceof Error) throw reply;
    return reply;
  });
  for (let tap = 0; tap < 2; tap += 1) act(() => void hook.result.current.toggle(save));
  return { ...hook, save, answer: (reply: Parameters<typeof answer>[0]) => act(async () => answer(reply)) };
}

test.each([
  [{}, { active: true, count: 5 }],
  [{ count: 9 }, { active: true, count: 9 }],
  [{ active: false }, { active: false, count: 4 }],
  [new Error('offline'), { active: false, count: 4 }],
])('a like shows at once, is sent once, and after %o is %o', async (reply, settled) => {
  const { result, save, answer } = pendingLike();
  expect(result.current).toMatchObject({ active: true, count: 5, isBusy: true });
  await answer(reply);
  expect(save).toHaveBeenCalledExactlyOnceWith(true);
  expect(result.current).toMatchObject({ ...settled, isBusy: false });
});

test("the late answer to a like doesn't change the next subject", async () => {
  const { result, rerender, answer } = pendingLike();
  rerender('second');
  await answer({ count: 9 });
  expect(result.current).toMatchObject({ active: false, count: 4, isBusy: false });
});

test.each(['', '56px'])('the navigation height "%s" returns after a page has set its own', (before) => {
  const { style } = document.documentElement;
  style.setProperty('--bottom-nav-height', before);
  const { unmount } = renderHook(useBottomNavHeight, 64);
  expect(style.getPropertyValue('--bottom-nav-height')).toBe('64px');
  unmount();
  expect(style.getPropertyValue('--bottom-nav-height')).toBe(before);
});

function Rows({ view }: { view: string }) {
  const { shown, endRef } = useGrowingList(Array.from({ length: 30 }, (_, row) => row));
  return (
    <div key={view} style={{ height: 300, overflow: 'auto' }}>
      {shown.map((row) => (
        <p key={row} style={{ height: 100 }} />
      ))}
      <div ref={endRef} />
    </div>
  );
}

test('a long list still grows when another one has taken its place', async () => {
  const { container, render } = mount(<Rows view="first" />);
  render(<Rows view="second" />);
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  const rows = container.getElementsByTagName('p');
  expect(rows).toHaveLength(16);
  container.firstElementChild!.scrollTop = 1600;
  await expect.poll(() => rows.length).toBe(30);
});

test('what opens gets the focus, but not at first, and not while somebody types', async () => {
  const find = () => document.querySelector('h2');
  mount(<input />);
  mount(<h2>Step</h2>);
  const { rerender } = renderHook((step: number) => useArrivalFocus(step, find), 1 as number);
  const focusAfter = async (step: number) => {
    rerender(step);
    await new Promise((resolve) => setTimeout(resolve));
    return document.activeElement?.localName;
  };
  expect(await focusAfter(1)).toBe('body');
  expect(await focusAfter(2)).toBe('h2');
  document.querySelector('input')!.focus();
  expect(await focusAfter(3)).toBe('input');
});
