import { settle } from '@testing/react';
import { signInAs, signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { useEffect } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { type AppBootstrapState, useAppBootstrap } from '@/state/bootstrap';
import type { TestAccount } from '../../../cloud/controls/client';
import { AppBootstrapProvider } from './AppBootstrapProvider';

let root: Root;
let bootstrap: AppBootstrapState;

function Reader() {
  bootstrap = useAppBootstrap();
  return null;
}

/** Requests the snapshot as the navigation does: when it appears without one. */
function Asking() {
  const { snapshot, loading, ensureBootstrap } = useAppBootstrap();
  useEffect(() => {
    if (!snapshot && !loading) void ensureBootstrap();
  }, [snapshot, loading, ensureBootstrap]);
  return null;
}

interface Screen {
  path?: string;
  authReady?: boolean;
  region?: string;
  profileId?: string;
  isAsking?: boolean;
}

async function show(account: TestAccount | null, screen: Screen = {}) {
  const { path = '/my', authReady = true, region = 'cn', isAsking = false } = screen;
  const profileId = screen.profileId ?? account?.profileId;
  const auth = {
    user: account?.session.user ?? null,
    profile: account && { id: profileId, region_code: region },
    authReady,
  };
  await settle(() =>
    root.render(
      <AuthContext value={auth as unknown as AuthContextValue}>
        <MemoryRouter initialEntries={[path]}>
          <AppBootstrapProvider>
            <Reader />
            {isAsking && <Asking />}
          </AppBootstrapProvider>
        </MemoryRouter>
      </AuthContext>,
    ),
  );
}

const loads = async () =>
  (await world.calls()).filter(({ path }) => path.startsWith('/api/feature-toggles')).length;
const storedSnapshots = () =>
  Object.keys(localStorage).filter((key) => key.startsWith('vesaro_app_bootstrap_v1:'));

let account: TestAccount;
beforeEach(async () => {
  localStorage.clear();
  account = await signInAsNewAccount();
  await world.forgetCalls();
  root = createRoot(document.createElement('div'));
});
afterEach(async () => {
  root.unmount();
  await world.clearFaults();
});

test('an account is loaded once, until another load is forced', async () => {
  await show(account);
  await world.addFault({ path: '/api/feature-toggles', times: 1, held: true });
  const running = bootstrap.ensureBootstrap();
  await expect.poll(() => bootstrap.loading).toBe(true);
  await world.letGo();
  const snapshot = await running;
  expect(await bootstrap.ensureBootstrap()).toBe(snapshot);
  expect(snapshot?.scopeKey).toBe(`${account.session.user.id}:${account.profileId}:CN:web:any:any`);
  expect(snapshot?.discoverModules).toHaveLength(9);
  expect(await loads()).toBe(1);
  const forced = [bootstrap.ensureBootstrap({ force: true }), bootstrap.ensureBootstrap()];
  await Promise.all(forced);
  expect(await loads()).toBe(2);
  await expect.poll(() => bootstrap.loading).toBe(false);
});

test('after a failure the old toggles stay, nothing is stored, and the request is repeated', async () => {
  await show(account);
  await world.addFault({ path: '/api/feature-toggles', status: 503 });
  await world.addFault({ path: '/rest/v1/feature_toggles', status: 503 });
  expect(await bootstrap.ensureBootstrap()).toMatchObject({ featureAccessToggles: [] });
  expect(storedSnapshots()).toEqual([]);
  await world.clearFaults();
  const known = await bootstrap.ensureBootstrap();
  expect(known?.featureAccessToggles).not.toEqual([]);
  expect(storedSnapshots()).toHaveLength(1);
  await world.addFault({ path: '/api/feature-toggles', status: 503 });
  await world.addFault({ path: '/rest/v1/feature_toggles', status: 503 });
  const later = await bootstrap.ensureBootstrap({ force: true });
  expect(later?.featureAccessToggles).toEqual(known?.featureAccessToggles);
});

test("parts that can't be read stay as they were, and are requested again", async () => {
  await show(account);
  await bootstrap.ensureBootstrap();
  const pin = { module_key: 'm5', is_pinned: true, custom_sort_order: null, pinned_at: null };
  bootstrap.replaceDiscoverPreferences([pin]);
  await world.addFault({ path: '/api/discover/modules', status: 502 });
  await world.addFault({ path: '/rest/v1/discover_module_user_preferences', status: 500 });

  // Simulates the next start, a day later.
  for (const key of [...storedSnapshots(), ...Object.keys(localStorage)]) {
    const stored = localStorage.getItem(key);
    if (stored) localStorage.setItem(key, stored.replace(/"(fetchedAt|timestamp)":\d+/, '"$1":1'));
  }
  root.unmount();
  root = createRoot(document.createElement('div'));
  await show(account);
  const kept = await bootstrap.ensureBootstrap();
  expect(kept?.discoverModules).toHaveLength(9);
  expect(kept?.discoverPreferences).toEqual([pin]);

  await world.clearFaults();
  expect((await bootstrap.ensureBootstrap())?.discoverPreferences).toEqual([]);
});

test('no data of an account reaches the next one', async () => {
  await show(account);
  await world.addFault({ path: '/api/feature-toggles', held: true, times: 1 });
  const late = bootstrap.ensureBootstrap();
  await expect.poll(() => bootstrap.loading).toBe(true);
  bootstrap.markDiscoverReady();
  await expect.poll(() => bootstrap.discoverReady).toBe(true);

  await signOutOfPage();
  await show(null);
  expect(bootstrap).toMatchObject({ snapshot: null, loading: false, discoverReady: false });
  expect(await bootstrap.ensureBootstrap()).toBeNull();
  const next = await signInAsNewAccount();
  await show(next);
  expect(bootstrap.loading).toBe(false);
  await world.letGo();
  await bootstrap.ensureBootstrap();
  expect(await late).toBeNull();
  await expect.poll(() => bootstrap.snapshot?.scopeKey).toContain(next.profileId);

  // Back to the first account: its earlier request was dropped, so it is sent again.
  await signInAs(account);
  await show(account);
  expect(bootstrap.snapshot).toBeNull();
  expect((await bootstrap.ensureBootstrap())?.scopeKey).toContain(account.profileId);
});

test('a pin chosen while the rows are being read stays', async () => {
  await show(account);
  await bootstrap.ensureBootstrap();
  await world.addFault({ path: '/api/discover/modules', held: true, times: 1 });
  const running = bootstrap.ensureBootstrap({ force: true });
  await expect.poll(() => bootstrap.loading).toBe(true);
  const pin = { module_key: 'm5', is_pinned: true, custom_sort_order: null, pinned_at: null };
  bootstrap.replaceDiscoverPreferences([pin]);
  await world.letGo();
  expect((await running)?.discoverPreferences).toEqual([pin]);
});

test('a request before the account is known is repeated afterwards, and for the real profile', async () => {
  await show(account, { isAsking: true, authReady: false });
  expect(await loads()).toBe(0);
  // The stand-in for a profile that nobody has read on this device yet.
  await show(account, { isAsking: true, region: '', profileId: account.session.user.id });
  await expect.poll(() => bootstrap.snapshot?.scopeKey).toContain(':GLOBAL:');
  await show(account, { isAsking: true });
  expect(bootstrap.snapshot).not.toBeNull();
  await expect.poll(() => bootstrap.snapshot?.scopeKey).toContain(':CN:');
});

test('the data are there when the splash is left, also when the account changed meanwhile', async () => {
  await show(account, { path: '/splash', region: '' });
  await show(account, { path: '/splash' });
  await expect.poll(() => bootstrap.snapshot?.scopeKey).toContain(':CN:');
});
