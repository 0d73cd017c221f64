import { beforeEach, expect, it, vi } from 'vitest';
import { isAtSentinel, trapBack } from './backTrap';

const popped = () => new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }));

beforeEach(() => {
  history.pushState({ page: 'before' }, '');
  history.pushState({ page: 'host' }, '');
});

it('stays while its owner says so, and pops nothing after a back that closed it', async () => {
  const onBack = vi.fn<() => 'stay' | 'leave'>().mockReturnValueOnce('stay').mockReturnValue('leave');
  const release = trapBack(onBack);
  history.back();
  await popped();
  expect(history.state).toEqual({ page: 'host', vaultSentinel: true });
  history.back();
  await popped();
  release();
  expect([history.state, onBack.mock.calls.length]).toEqual([{ page: 'host' }, 2]);
});

it('leaves no entry behind, also when it is set twice in a row', async () => {
  trapBack(() => 'leave')();
  trapBack(() => 'leave')();
  await expect.poll(isAtSentinel).toBe(false);
  expect(history.state).toEqual({ page: 'host' });
});

it('is skipped on the way back from a page that was pushed over it', async () => {
  const release = trapBack(() => 'leave');
  history.pushState({ page: 'studio' }, '');
  release();
  history.back();
  await expect.poll(() => history.state).toEqual({ page: 'host' });
});
