import { expect, test } from 'vitest';
import { userRecord } from '../storage/userRecord';
import { disposeUserStores, rewriteRecords, userStore } from './userStore';

test('each user has a separate store, and work that is still running after a sign-out changes nothing', () => {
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

/** A record in a simulated storage that survives a restart. */
function deviceRecord<State>() {
  const device = new Map<string, string>();
  const storage = {
    getItem: (key: string) => device.get(key) ?? null,
    setItem: (key: string, text: string) => device.set(key, text),
    removeItem: (key: string) => device.delete(key),
  };
  return userRecord({
    key: (userId) => `draft:${userId}`,
    parse: (json) => json as State,
    storage: () => storage as unknown as Storage,
  });
}

test('the state that is kept on the device is restored after a reload, only for its user', () => {
  const record = deviceRecord<{ text: string }>();
  const startApp = () => userStore(() => ({ text: '' }), record);
  const store = startApp()('a');
  store.setState({ text: 'half a line' });
  disposeUserStores();
  store.setState({ text: 'late' });
  expect(startApp()('b').getState().text).toBe('');
  expect(startApp()('a').getState().text).toBe('half a line');
});

test('of two tabs, each keeps what is typed in it', () => {
  type Texts = Record<string, string | undefined>;
  const record = deviceRecord<Texts>();
  const openTab = () => userStore<Texts>(() => ({}), record)('a');
  const [first, second] = [openTab(), openTab()];
  first.setState({ post: 'a post', song: 'a song' });
  second.setState({ memo: 'a memo' });
  first.setState({ song: undefined });
  expect(openTab().getState()).toEqual({ post: 'a post', memo: 'a memo' });
});

test('after the device was cleared, only a tab with typed text stores it again', () => {
  // What one tab has just stored may not have reached the other, whose write would replace it.
  const [typed, idle] = [deviceRecord<{ text?: string }>(), deviceRecord<{ text?: string }>()];
  userStore(() => ({ text: '' }), typed)('a').setState({ text: 'half a line' });
  userStore(() => ({ text: '' }), idle)('a');
  typed.remove('a');
  rewriteRecords();
  expect([typed, idle].map((record) => record.read('a'))).toEqual([{ text: 'half a line' }, null]);
});
