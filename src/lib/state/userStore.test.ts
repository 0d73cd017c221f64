import { expect, test } from 'vitest';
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
