import { renderHook } from '@testing/renderHook';
import { act } from 'react';
import { expect, test } from 'vitest';
import { useKeptEdit } from './keptState';

test('a kept change never replaces what was saved elsewhere since, but one that is typed during a save stays', () => {
  const open = (saved: string) => renderHook((text: string) => useKeptEdit('name', text), saved);
  const { result, rerender, unmount } = open('old');
  act(() => result.current[1]('mine'));
  unmount();
  expect(open('old').result.current[0]).toBe('mine');
  expect(open('from elsewhere').result.current[0]).toBe('from elsewhere');

  rerender('old');
  const [, , forget] = result.current;
  act(() => result.current[1]('mine, too'));
  rerender('mine');
  act(() => forget('mine'));
  expect(result.current[0]).toBe('mine, too');
  act(() => result.current[2]());
  expect(result.current[0]).toBe('mine');
});
