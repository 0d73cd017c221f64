import { afterEach, beforeEach, expect, it } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { asRecord, type JsonRecord } from '@/lib/values';
import { createChartStore } from '@/services/insight/model/lifeChart/chartStore';
import { createProfileSync } from './profileSync';

beforeEach(() => localStorage.clear());
afterEach(disposeUserStores);

const copy = (name: string, updated_at: string) => ({ version: 1, charts: [{ id: 'c1', name }], updated_at });

function visit(
  userId: string,
  profileData: unknown,
  updateProfile: (patch: JsonRecord) => Promise<void> = async () => {},
) {
  disposeUserStores();
  const store = createChartStore();
  const sync = createProfileSync(store, userId, updateProfile);
  const conflict = sync.load(profileData);
  return { store, sync, conflict, name: () => store.getState().charts[0]?.name };
}

it.each([
  ['the same copy', 'me', copy('saved', 't1'), 'edited', false],
  ['an empty copy', 'me', { charts: [], updated_at: 't2' }, 'edited', false],
  ['a newer copy', 'me', copy('newer', 't2'), 'edited', true],
  ['another account', 'other', copy('theirs', 't1'), 'theirs', false],
])('weighs an unsaved edit against %s', (_, userId, profileData, shown, asks) => {
  visit('me', copy('saved', 't1')).store.rename('c1', 'edited');
  const { name, conflict } = visit(userId, profileData);
  expect([name(), conflict !== null]).toEqual([shown, asks]);
});

it('takes a newer copy unasked when nothing was edited here', () => {
  visit('me', copy('saved', 't1'));
  expect(visit('me', copy('newer', 't2'))).toMatchObject({ conflict: null });
  expect(visit('me', copy('newer', 't2')).name()).toBe('newer');
});

it.each([
  ['keepLocal', 'edited'],
  ['take', 'newer'],
] as const)('asks once: %s', (choice, shown) => {
  visit('me', copy('saved', 't1')).store.rename('c1', 'edited');
  const { sync, conflict } = visit('me', copy('newer', 't2'));
  sync[choice](conflict!);
  const next = visit('me', copy('newer', 't2'));
  expect([next.name(), next.conflict]).toEqual([shown, null]);
});

it('keeps an edit made while a save is under way', async () => {
  let saved: unknown;
  const { store, sync, name } = visit('me', copy('saved', 't1'), async (patch) => {
    saved = patch.life_simulator_data;
    store.rename('c1', 'meanwhile');
    sync.load(saved);
  });
  expect(await sync.save()).toBe(true);
  expect([name(), visit('me', saved).name()]).toEqual(['meanwhile', 'meanwhile']);
});

it.each([
  ['arrived', true],
  ['was lost', false],
])('keeps edits made after a save without an answer that %s', async (_, hasArrived) => {
  let stored: unknown = copy('saved', 't1');
  const { store, sync } = visit('me', stored, async (patch) => {
    if (hasArrived) stored = patch.life_simulator_data;
    throw new Error('Failed to fetch');
  });
  store.rename('c1', 'sent');
  expect(await sync.save()).toBe(false);
  store.rename('c1', 'later');

  const resent: unknown[] = [];
  const next = visit('me', stored, async (patch) => void resent.push(patch.life_simulator_data));
  expect([next.name(), next.conflict]).toEqual(['later', null]);
  if (!hasArrived) await expect.poll(() => asRecord(resent[0]).charts).toMatchObject([{ name: 'later' }]);
});
