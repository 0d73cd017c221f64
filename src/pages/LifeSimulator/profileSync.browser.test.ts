import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fingerprint } from '@/lib/crypto/fingerprint';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { normalizeChartColors } from '@/services/insight/model/lifeChart/chart';
import { chartsSavedAt, createChartStore } from '@/services/insight/model/lifeChart/chartStore';
import { fetchProfileCharts } from '@/services/insight/storedCharts';
import type { TestAccount } from '../../../cloud/controls/client';
import { type ChartConflict, createProfileSync } from './profileSync';

let me: TestAccount;
beforeEach(async () => {
  localStorage.clear();
  me = await signInAsNewAccount();
});
afterEach(disposeUserStores);

/** Profile data with a chart for each name, whose id is the name's first letter. */
const copy = (...names: string[]) => ({
  charts: names.map((name) => ({ id: name[0], name })),
  updated_at: names.join(),
});
const store = (charts: JsonRecord) => world.updateProfile(me, { life_simulator_data: charts });
const storedNames = async () =>
  (await fetchProfileCharts(me.session.user.id)).charts?.map((chart) => (chart as JsonRecord).name);

function visit(profileData: unknown, userId = me.session.user.id, isNewStart = true) {
  if (isNewStart) disposeUserStores();
  const charts = createChartStore();
  let conflict: ChartConflict | null = null;
  const updateProfile = vi.fn((patch: JsonRecord) => world.updateProfile(me, patch));
  const onConflict = (next: ChartConflict | null) => {
    conflict = next;
  };
  const sync = createProfileSync(charts, { userId, updateProfile, onConflict });
  sync.load(profileData);
  const names = () => charts.getState().charts.map(({ name }) => name);
  return { sync, charts, updateProfile, names, conflict: () => conflict };
}

it.each([
  ['the same copy', copy('a'), undefined, ['a2'], []],
  ['a profile without charts', null, undefined, ['a2'], []],
  ['a copy with another chart', copy('a', 'b'), undefined, ['a2', 'b'], []],
  ['a copy with another state of the chart', copy('a3'), undefined, ['a2'], ['a2']],
  ['a copy without the chart', copy(), undefined, ['a2'], ['a2']],
  ['a copy that this account never synced with', copy('a3'), 'other', ['a2'], ['a2']],
])('joins an unsaved edit with %s', (_, profileData, userId, shown, asked) => {
  visit(copy('a')).charts.rename('a', 'a2');
  const { names, conflict } = visit(profileData, userId);
  expect([names(), conflict()?.names ?? []]).toEqual([shown, asked]);
});

it('saves the charts of two phones together, and undoing keeps those of the other one', async () => {
  await store(copy('a'));
  const { sync, charts, names } = visit(copy('a'));
  charts.remove('a');
  charts.create({ name: 'mine', start: '', end: '' }, String);
  await store(copy('a', 'b'));
  expect(await sync.save()).toBe(true);
  expect(await storedNames()).toEqual(['mine', 'b']);

  charts.undo();
  charts.undo();
  expect(names()).toEqual(['a', 'b']);
});

it.each([
  ['local', 'a2'],
  ['other', 'a3'],
] as const)(
  'asks about a chart that both have changed before a save, and keeps the %s one',
  async (winner, kept) => {
    await store(copy('a'));
    const { sync, charts, names, conflict } = visit(copy('a'));
    charts.rename('a', 'a2');
    await store(copy('a3', 'b'));
    expect(await sync.save()).toBe(false);
    expect(await storedNames()).toEqual(['a3', 'b']);

    sync.resolve(conflict()!, winner);
    expect(conflict()).toBeNull();
    expect(await sync.save()).toBe(true);
    expect(await storedNames()).toEqual([kept, 'b']);
    expect(names()).toEqual([kept, 'b']);
  },
);

it('dates the charts by the last edit, and not by a save that repeats it', () => {
  const { charts } = visit(copy('a'));
  charts.rename('a', 'a2');
  expect(Date.parse(chartsSavedAt.read()!)).not.toBeNaN();
  chartsSavedAt.write('the last edit');
  charts.saveLocally();
  expect(chartsSavedAt.read()).toBe('the last edit');
});

it('keeps an edit made while a save is under way', async () => {
  const { sync, charts, updateProfile, names } = visit(copy());
  sync.load(copy('a'));
  updateProfile.mockImplementationOnce(async (patch) => {
    charts.rename('a', 'a2');
    sync.load(patch.life_simulator_data);
  });
  expect(await sync.save()).toBe(true);
  expect([names(), visit(copy('a')).names()]).toEqual([['a2'], ['a2']]);
});

it.each([
  ['arrived', 'a2'],
  ['was lost', 'a'],
])('keeps edits made after a save without an answer that %s', async (_, storedName) => {
  await store(copy('a'));
  const { sync, charts, updateProfile } = visit(copy('a'));
  updateProfile.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  charts.rename('a', 'a2');
  expect(await sync.save()).toBe(false);
  charts.rename('a', 'a3');

  await store(copy(storedName));
  const next = visit(copy(storedName));
  expect([next.names(), next.conflict()]).toEqual([['a3'], null]);
  if (storedName === 'a') await expect.poll(storedNames).toEqual(['a3']);
});

it('recognises the last saved list of an earlier version of the app', () => {
  const { charts } = visit(copy('a', 'b'));
  const versions = [fingerprint(normalizeChartColors(copy('a', 'b').charts).charts)];
  charts.remove('b');
  localStorage.setItem('life_sim_synced_v1', JSON.stringify({ userId: me.session.user.id, versions }));
  expect(visit(copy('a', 'b')).names()).toEqual(['a']);
});

it('repeats a failed save with the charts of the latest visit', async () => {
  await store(copy('a'));
  const first = visit(copy('a'));
  await world.addFault({ method: 'GET', path: '*life_simulator_data*', cut: true });
  first.charts.rename('a', 'a2');
  expect(await first.sync.save()).toBe(false);
  const { charts, conflict, sync } = visit(copy('a'), undefined, false);
  charts.rename('a', 'a3');
  await world.clearFaults();
  dispatchEvent(new Event('online'));
  await expect.poll(storedNames).toEqual(['a3']);
  sync.load(copy('a3'));
  expect(conflict()).toBeNull();
});

it('a list that full storage has refused is no deletion of the charts that it adds', async () => {
  visit(copy('a'));
  const write = Storage.prototype.setItem;
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    if (key === 'life_sim_data_v4') throw new DOMException('full', 'QuotaExceededError');
    write.call(this, key, text);
  });
  const { charts, names } = visit(copy('a', 'b'));
  expect([names(), charts.getState().isKept]).toEqual([['a', 'b'], false]);
  full.mockRestore();
  expect(visit(copy('a', 'b')).names()).toEqual(['a', 'b']);
});

it('undoing an edit keeps what another phone has changed in the same chart since', () => {
  const { charts, sync, names } = visit(copy('a', 'b'));
  charts.remove('b');
  charts.replacePoints(charts.getState().charts[0]!, []);
  const mine = { charts: charts.getState().charts };
  sync.load(mine);
  sync.load({ charts: mine.charts.map((chart) => ({ ...chart, name: 'a2' })) });
  expect([names(), charts.getState().undoStack.length]).toEqual([['a2'], 1]);
  charts.undo();
  expect(names()).toEqual(['a2', 'b']);
});

it('a save that waits for its answer at the sign-out never reaches the next account', async () => {
  const { sync, updateProfile } = visit(copy('a'));
  await world.forgetCalls();
  await world.addFault({ method: 'GET', path: '*life_simulator_data*', held: true, times: 1 });
  const saved = sync.save();
  await expect.poll(() => world.calls()).toHaveLength(1);
  disposeUserStores();
  localStorage.clear();
  await world.letGo();
  await saved;
  expect([updateProfile.mock.calls, localStorage.length]).toEqual([[], 0]);
});
