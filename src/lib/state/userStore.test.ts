import { expect, test } from 'vitest';
import { userRecord } from '../storage/userRecord';
import { disposeUserStores, userStore } from './userStore';

test('each user has a store of their own, and work that outlives it changes nothing', () => {
  const storeOf = userStore<{ count: number; signal: AbortSignal; add(): void }>(({ set, signal }) => ({
    count: 0,
    signal,
    add: () => set(({ count }) => ({ count: count + 1 })),
  }));
  const first = storeOf('a');
  first.getState().add();
  expect([storeOf('a'), storeOf('b')].map((store) => store.getState().count)).toEqual([1, 0]);

  disposeUserStores();
  first.getState().add();
  expect(first.getState()).toMatchObject({ count: 1, signal: { aborted: true } });
  expect(storeOf('a').getState().count).toBe(0);
});

test('what is kept on the device is there again after a reload, for its own user', () => {
  const device = new Map<string, string>();
  const storage = {
    getItem: (key: string) => device.get(key) ?? null,
    setItem: (key: string, text: string) => device.set(key, text),
  };
  const record = userRecord({
    key: (userId) => `draft:${userId}`,
    parse: (json) => json as { text: string },
    storage: () => storage as unknown as Storage,
  });
  const startApp = () => userStore(() => ({ text: '' }), record);
  const store = startApp()('a');
  store.setState({ text: 'half a line' });
  disposeUserStores();
  store.setState({ text: 'late' });
  expect(startApp()('b').getState().text).toBe('');
  expect(startApp()('a').getState().text).toBe('half a line');
});
