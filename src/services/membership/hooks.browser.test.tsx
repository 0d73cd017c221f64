/*
 * Mounts a small component that prints the balance beside a unit price, and checks which account
 * replies may change what is displayed. One-time answers are queued for successive requests, and
 * the count of those requests tells when the hook has asked. The steps build on one another: the
 * root, the queued answers and the running count carry over to the end.
 */
import { settle } from '@testing/react';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { notifyMembershipAccountChanged, useMembershipAccount, useMembershipRules } from './hooks';

let root: Root;
let refresh: () => Promise<void>;

function Prices() {
  const membership = useMembershipAccount();
  refresh = membership.refresh;
  const { getUnitPoints } = useMembershipRules();
  return (
    <p>
      {membership.account?.available_points ?? 'none'} for {getUnitPoints('music.generate') ?? 'none'}
    </p>
  );
}

const ACCOUNT = '/api/membership/me';
const answer = (body: object, held?: true) =>
  world.addFault({ path: ACCOUNT, status: 200, body, held, times: 1 });
const asked = async () => (await world.calls()).filter(({ path }) => path === ACCOUNT).length;
const shown = (text: string) => expect.element(page.getByRole('paragraph')).toHaveTextContent(text);

beforeAll(async () => {
  await signInAsNewAccount();
});
afterEach(() => {
  vi.useRealTimers();
  root.unmount();
});

test('a shown balance follows what is spent; neither a late answer nor a failure changes it', async () => {
  root = createRoot(document.body.appendChild(document.createElement('main')));
  await answer({ available_points: 100 });
  root.render(<Prices />);
  await shown('100 for 10');
  await answer({ available_points: 90 }, true);
  const late = refresh();
  // The second request must be under way before the answer of 80 is queued, so that the held 90
  // belongs to the older one.
  await expect.poll(asked).toBe(2);
  await answer({ available_points: 80 });
  notifyMembershipAccountChanged();
  await shown('80 for 10');
  // The 90 arrives as round 2 after round 3 has shown 80, so the hook drops it.
  await world.letGo();
  await settle(() => late);
  await shown('80 for 10');
  await world.addFault({ path: ACCOUNT, status: 503, times: 1 });
  await settle(refresh);
  await shown('80 for 10');
  expect(await asked()).toBe(4);

  // At its reset time a quota is requested only once, even if the server still returns the old time.
  const quota = { music_generation_quota: { next_reset_at: new Date(0).toISOString() } };
  await answer({ available_points: 70, ...quota });
  await answer({ available_points: 60, ...quota });
  // Dates stay real, so a reset time of 1970 is long past and the hook's delay is clamped to 250
  // ms. The fakes must be in place before the refresh that leads to the timer.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await settle(refresh);
  await vi.advanceTimersByTimeAsync(250);
  await shown('60 for 10');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await asked()).toBe(6);
});
