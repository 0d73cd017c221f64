import { settle } from '@testing/react';
import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Fault } from '../../../cloud/controls/client';
import { useSongPrice } from './useSongPrice';

const ACCOUNT = '/api/membership/me';

async function openPrice() {
  const { result } = renderHook(() => useSongPrice('music.generate', { quantity: 4 }), null);
  await expect.poll(() => result.current.price).toBe('3次数 + 10积分');
  await world.forgetCalls();
  return result;
}

beforeEach(() => signInAsNewAccount());
afterEach(async () => {
  vi.useRealTimers();
  await world.letGo();
  await world.clearFaults();
});

test('an order at the shown price needs no second tap', async () => {
  const price = await openPrice();
  expect(await price.current.confirmPrice(() => true)).toBe(true);
});

test('an order that is cancelled during the check leaves no message and no other price', async () => {
  const price = await openPrice();
  await world.addFault({ path: ACCOUNT, status: 200, body: {} });
  const { current } = price;
  await settle(async () => expect(await current.confirmPrice(() => false)).toBe(false));
  expect(price.current).toMatchObject({ price: current.price, isUnread: false });
  expect(page.getByRole('status').query()).toBeNull();
});

test.each<[string, Omit<Fault, 'path'>, string, string]>([
  ['were spent', { status: 200, body: {} }, '40积分', '现在需要40积分'],
  [
    'were partly spent',
    { status: 200, body: { music_generation_available: 1 } },
    '1次数 + 30积分',
    '现在需要1次数 + 30积分',
  ],
  ['cannot be read', { status: 503 }, '40积分', '未能确认剩余次数'],
  ['are not answered', { held: true }, '40积分', '未能确认剩余次数'],
])(
  'if the free uses %s, the order waits for a tap on the new price',
  async (_name, fault, newPrice, text) => {
    const price = await openPrice();
    await world.addFault({ path: ACCOUNT, ...fault });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    await settle(async () => {
      const confirmed = price.current.confirmPrice(() => true);
      if (fault.held) await vi.advanceTimersByTimeAsync(8000);
      expect(await confirmed).toBe(false);
    });
    expect(price.current).toMatchObject({ price: newPrice, isUnread: true });
    expect(page.getByRole('status').filter({ hasText: text }).query()).not.toBeNull();
    await settle(() => vi.advanceTimersByTimeAsync(4000));
    expect(price.current.isUnread).toBe(false);
    expect(await price.current.confirmPrice(() => true)).toBe(true);
  },
);
