import { beforeEach, expect, it } from 'vitest';
import { createChartStore } from '@/services/insight/model/lifeChart/chartStore';
import { createProfileSync } from './profileSync';

beforeEach(() => localStorage.clear());

const copy = (name: string, updated_at: string) => ({ version: 1, charts: [{ id: 'c1', name }], updated_at });

function visit(userId: string, profileData: unknown) {
  const store = createChartStore();
  const sync = createProfileSync(store, userId);
  sync.load(profileData);
  return { store, sync, name: () => store.getState().charts[0]?.name };
}

it.each([
  ['the same copy', 'me', copy('saved', 't1'), 'edited'],
  ['an empty copy', 'me', { charts: [], updated_at: 't2' }, 'edited'],
  ['a newer copy', 'me', copy('newer', 't2'), 'newer'],
  ['another account', 'other', copy('theirs', 't1'), 'theirs'],
])('weighs an unsaved edit against %s', (_, userId, profileData, shown) => {
  visit('me', copy('saved', 't1')).store.rename('c1', 'edited');
  expect(visit(userId, profileData).name()).toBe(shown);
});

it('keeps an edit made while a save is under way', async () => {
  const { store, sync, name } = visit('me', copy('saved', 't1'));
  let saved: unknown;
  await sync.save(async (patch) => {
    saved = patch.life_simulator_data;
    store.rename('c1', 'meanwhile');
    sync.load(saved);
  });
  expect([name(), visit('me', saved).name()]).toEqual(['meanwhile', 'meanwhile']);
});
