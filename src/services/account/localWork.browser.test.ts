import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { storedCharts } from '@/services/insight/model/lifeChart/chartStore';
import { switchLocalWork } from './localWork';

beforeEach(() => localStorage.clear());
afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
  switchLocalWork('nobody');
});

/** Web storage that has no room for more than the characters that it contains now. */
function fillStorage(): void {
  const size = () => Object.entries(localStorage).flat().join('').length;
  const limit = size();
  const write = Storage.prototype.setItem;
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    const before = this.getItem(key);
    write.call(this, key, text);
    if (size() <= limit) return;
    if (before === null) this.removeItem(key);
    else write.call(this, key, before);
    throw new DOMException('full', 'QuotaExceededError');
  });
}

function blockStorage(): void {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
}

test("an account's charts return with it, also after the account that used the device since was deleted", () => {
  storedCharts.write(['of a']);
  switchLocalWork('a');
  switchLocalWork('b');
  expect(storedCharts.read()).toBeNull();
  localStorage.removeItem('vesaro_local_work_owner');
  switchLocalWork('a');
  expect(storedCharts.read()).toEqual(['of a']);
});

test.each([
  ['full', fillStorage],
  ['blocked', blockStorage],
])('when storage is %s, nobody sees, replaces or loses the work of another account', (_, refuse) => {
  switchLocalWork('a');
  storedCharts.write(['of a']);
  localStorage.setItem('mbti_short_state_v4', '{"currentIndex":9}');
  refuse();
  switchLocalWork('b');
  expect(storedCharts.read()).toBeNull();
  expect(storedCharts.write(['of b'])).toBe(false);

  switchLocalWork('a');
  expect(storedCharts.read()).toEqual(['of a']);
  expect(localStorage.getItem('mbti_short_state_v4')).toBe('{"currentIndex":9}');

  vi.restoreAllMocks();
  switchLocalWork('b');
  expect(storedCharts.write(['of b'])).toBe(true);
  refuse();
  switchLocalWork('a');
  expect(storedCharts.read()).toBeNull();
  vi.restoreAllMocks();
  switchLocalWork('a');
  expect(storedCharts.read()).toEqual(['of a']);
});

test('work is kept only once its owner is known', () => {
  blockStorage();
  switchLocalWork('a');
  vi.restoreAllMocks();
  expect(storedCharts.write(['of a'])).toBe(false);
  switchLocalWork('a');
  expect(storedCharts.write(['of a'])).toBe(true);
  switchLocalWork('b');
  expect(storedCharts.read()).toBeNull();
});
