import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { createChartStore } from '@/services/insight/model/lifeChart/chartStore';
import { fetchProfileCharts } from '@/services/insight/storedCharts';
import type { TestAccount } from '../../../cloud/controls/client';
import { createProfileSync, differencesBetween, type OtherCharts } from './profileSync';

let me: TestAccount;
beforeEach(async () => {
  localStorage.clear();
  me = await signInAsNewAccount();
});
afterEach(disposeUserStores);

const copy = (...names: string[]) => ({ charts: names.map((name) => ({ id: 'c1', name })) });
const store = (charts: JsonRecord) => world.updateProfile(me, { life_simulator_data: charts });
const storedNames = async () =>
  (await fetchProfileCharts(me.session.user.id)).charts.map((chart) => (chart as JsonRecord).name);

function visit(profileData: unknown, userId = me.session.user.id) {
  disposeUserStores();
  const charts = createChartStore();
  const onConflict = vi.fn<(other: OtherCharts) => void>();
  const updateProfile = vi.fn((patch: JsonRecord) => world.updateProfile(me, patch));
  const sync = createProfileSync(charts, { userId, updateProfile, onConflict });
  sync.load(profileData);
  const rename = (name: string) => charts.rename('c1', name);
  return { sync, rename, updateProfile, onConflict, name: () => charts.getState().charts[0]?.name };
}

it.each([
  ['the same copy', copy('saved'), undefined, 'edited', 0],
  ['an empty copy', copy(), undefined, 'edited', 0],
  ['a newer copy', copy('newer'), undefined, 'edited', 1],
  ['a copy that this account never synced with', copy('theirs'), 'other', 'edited', 1],
])('compares an unsaved edit with %s', (_, profileData, userId, shown, questions) => {
  visit(copy('saved')).rename('edited');
  const { name, onConflict } = visit(profileData, userId);
  expect([name(), onConflict.mock.calls.length]).toEqual([shown, questions]);
});

it('takes a newer copy without a question when nothing was edited here', () => {
  visit(copy('saved'));
  const { name, onConflict } = visit(copy('newer'));
  expect([name(), onConflict.mock.calls]).toEqual(['newer', []]);
});

it.each([
  ['keepLocal', 'edited'],
  ['take', 'newer'],
] as const)('asks before a save replaces what another device has saved: %s', async (choice, kept) => {
  await store(copy('saved'));
  const { sync, rename, onConflict, name } = visit(copy('saved'));
  rename('edited');
  await store(copy('newer'));
  expect(await sync.save()).toBe(false);
  expect(await storedNames()).toEqual(['newer']);

  sync[choice](onConflict.mock.calls[0]![0].charts);
  expect(await sync.save()).toBe(true);
  expect(await storedNames()).toEqual([kept]);
  expect(name()).toBe(kept);
});

it('keeps an edit made while a save is under way', async () => {
  const { sync, rename, updateProfile, name } = visit(copy());
  sync.load(copy('saved'));
  updateProfile.mockImplementationOnce(async (patch) => {
    rename('meanwhile');
    sync.load(patch.life_simulator_data);
  });
  expect(await sync.save()).toBe(true);
  expect([name(), visit(copy('saved')).name()]).toEqual(['meanwhile', 'meanwhile']);
});

it.each([
  ['arrived', 'sent'],
  ['was lost', 'saved'],
])('keeps edits made after a save without an answer that %s', async (_, storedName) => {
  await store(copy('saved'));
  const { sync, rename, updateProfile } = visit(copy('saved'));
  updateProfile.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  rename('sent');
  expect(await sync.save()).toBe(false);
  rename('later');

  await store(copy(storedName));
  const next = visit(copy(storedName));
  expect([next.name(), next.onConflict.mock.calls]).toEqual(['later', []]);
  if (storedName === 'saved') await expect.poll(storedNames).toEqual(['later']);
});

it('names the charts that differ between two copies', () => {
  const chart = (id: string, name: string, colorIdx = 0) => ({ id, name, colorIdx });
  const mine = [chart('a', 'same'), chart('b', 'edited'), chart('c', 'mine')];
  const others = [chart('a', 'same'), chart('b', 'edited', 1), chart('d', 'other')];
  expect(differencesBetween(mine, others)).toEqual(['edited', 'mine', 'other']);
});
