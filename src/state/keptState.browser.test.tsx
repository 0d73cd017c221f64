/*
 * Checks how `useKeptEdit` tells somebody's unsaved text from values that are saved elsewhere.
 * Each test renders the hook with a saved value, types through its second result, and passes a new
 * saved value to `rerender` as if another device had stored it. The edits live in a store outside
 * the components, so the tests use different places to stay apart.
 */
import { renderHook } from '@testing/renderHook';
import { act } from 'react';
import { expect, test } from 'vitest';
import { useKeptEdit } from './keptState';

const open = (place: string, saved: string) => renderHook((text: string) => useKeptEdit(place, text), saved);

// Versions are compared trimmed: 'mine ' counts as the typed 'mine', so the edit has arrived, and
// ' old' counts as the text that was typed over, so the edit stays without a conflict.
test.each([
  ['nothing', 'old', 'newer', 'newer', false],
  ['a text', 'mine', 'newer', 'mine', true],
  ['a text, and the same was saved elsewhere', 'mine', 'mine ', 'mine ', false],
  ['a text, which was the only change', 'mine', ' old', 'mine', false],
])('after typing %s, another phone saves', (place, typed, newer, shown, isChangedElsewhere) => {
  const { result, rerender } = open(place, 'old');
  const state = () => [result.current[0], result.current[3].isChangedElsewhere()];
  act(() => result.current[1](typed));
  rerender(newer);
  expect(state()).toEqual([shown, isChangedElsewhere]);

  act(() => result.current[1](`${shown}!`));
  expect(state()).toEqual([`${shown}!`, isChangedElsewhere]);
  // Sending accepts the saved value as replaceable, which ends a conflict until 'newest' comes in.
  act(() => result.current[3].markSent());
  expect(state()).toEqual([`${shown}!`, false]);
  rerender('newest');
  expect(state()).toEqual([`${shown}!`, true]);
  act(() => result.current[2]());
  expect(state()).toEqual(['newest', false]);
});

test('a text whose save was not answered is no edit of what is saved after it', () => {
  const { result, rerender } = open('answer', 'old');
  act(() => result.current[1]('mine'));
  act(() => result.current[3].markSent());
  // The saved value now equals the draft, so the hook drops the edit and can follow 'newer'.
  rerender('mine');
  rerender('newer');
  expect([result.current[0], result.current[3].isChangedElsewhere()]).toEqual(['newer', false]);
});

test('typing on after a save that was not answered makes no conflict with what it has sent', () => {
  const { result } = open('typed on', 'old');
  act(() => result.current[1]('mine'));
  act(() => result.current[3].markSent());
  act(() => result.current[1]('mine, too'));
  const { isChangedElsewhere } = result.current[3];
  // 'old' was typed over, 'mine' was sent and 'mine, too' is the draft itself; only 'newer' is
  // unknown to the edit.
  expect(['old', 'mine', 'mine, too', 'newer'].map(isChangedElsewhere)).toEqual([false, false, false, true]);
});

test('an edit that was discarded after a save without an answer makes no conflict with the next one', () => {
  const { result } = open('discarded', 'old');
  act(() => result.current[1]('mine'));
  act(() => result.current[3].markSent());
  // Discards the text but keeps 'old' and 'mine' as known, because the save may have arrived.
  act(() => result.current[2]());
  expect(result.current[0]).toBe('old');
  act(() => result.current[1]('another'));
  const { isChangedElsewhere } = result.current[3];
  expect(['old', 'mine', 'newer'].map(isChangedElsewhere)).toEqual([false, false, true]);
});

test('an edit outlives the page, and one that is typed during a save is no conflict with what was sent', () => {
  const { result, rerender, unmount } = open('name', 'old');
  act(() => result.current[1]('mine'));
  unmount();
  expect(open('name', 'old').result.current[0]).toBe('mine');

  rerender('old');
  const [, , forget] = result.current;
  act(() => result.current[1]('mine, too'));
  // The kept text is 'mine, too' by now, so it stays, and 'mine' joins 'old' as a value it may
  // replace.
  act(() => forget('mine'));
  for (const saved of ['old', 'mine']) {
    rerender(saved);
    expect([result.current[0], result.current[3].isChangedElsewhere()]).toEqual(['mine, too', false]);
  }
  act(() => result.current[2]());
  expect(result.current[0]).toBe('mine');
});
