import { fillStorage } from '@testing/fullStorage';
import { beforeEach, expect, test } from 'vitest';
import { userRecord } from './userRecord';

const tags = userRecord<string[]>({
  key: (userId) => `tags:${userId}`,
  parse: (json) => (Array.isArray(json) ? json : null),
  isEmpty: (list) => list.length === 0,
  removeInvalid: true,
});
const storedKeys = () => Object.keys(localStorage);

beforeEach(() => localStorage.clear());

test('users have separate records, and nothing is stored without a user or for an empty value', () => {
  tags.write('a', ['x']);
  tags.update('a', (list) => [...(list ?? []), 'y']);
  expect([tags.read('a'), tags.read('b')]).toEqual([['x', 'y'], null]);
  expect(tags.write(null, ['x'])).toBe(false);
  tags.write('a', []);
  expect(storedKeys()).toEqual([]);
});

test('the user is told when a record can’t be kept', () => {
  const onTold = fillStorage();
  tags.write(null, ['x']);
  tags.write('a', []);
  expect(onTold).not.toHaveBeenCalled();
  expect(tags.write('a', ['x'])).toBe(false);
  expect(onTold).toHaveBeenCalledOnce();
});

test.each(['{broken', '{"no":"list"}'])('%s reads as nothing and is removed', (text) => {
  localStorage.setItem('tags:a', text);
  expect(tags.read('a')).toBeNull();
  expect(storedKeys()).toEqual([]);
});
