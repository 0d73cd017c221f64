import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { notifyMembershipAccountChanged, useMembershipAccount, useMembershipRules } from './hooks';

let root: Root;

function Prices() {
  const { account } = useMembershipAccount();
  const { getUnitPoints } = useMembershipRules();
  return (
    <p>
      {account?.available_points ?? 'none'} for {getUnitPoints('music.generate') ?? 'none'}
    </p>
  );
}

const ACCOUNT = '/api/membership/me';
const answer = (body: object, delayMs = 0) =>
  world.addFault({ path: ACCOUNT, status: 200, body, delayMs, times: 1 });
const asked = async () => (await world.calls()).filter(({ path }) => path === ACCOUNT).length;
const shown = (text: string) => expect.element(page.getByRole('paragraph')).toHaveTextContent(text);

beforeAll(async () => {
  await signInAsNewAccount();
});
afterEach(() => root.unmount());

test('a shown balance follows what is spent; neither a late answer nor a failure changes it', async () => {
  root = createRoot(document.body.appendChild(document.createElement('main')));
  await answer({ available_points: 90 }, 500);
  root.render(<Prices />);
  await vi.waitFor(async () => expect(await asked()).toBe(1));
  await answer({ available_points: 80 });
  notifyMembershipAccountChanged();
  await shown('80 for 10');
  await world.addFault({ path: ACCOUNT, status: 503, times: 1 });
  notifyMembershipAccountChanged();
  await new Promise((done) => setTimeout(done, 700));
  await shown('80 for 10');
  expect(await asked()).toBe(3);

  // A quota that is due again is asked for once, also when the server still tells the old time.
  const quota = { music_generation_quota: { next_reset_at: new Date(0).toISOString() } };
  await answer({ available_points: 70, ...quota });
  await answer({ available_points: 60, ...quota });
  notifyMembershipAccountChanged();
  await shown('60 for 10');
  await new Promise((done) => setTimeout(done, 400));
  expect(await asked()).toBe(5);
});
