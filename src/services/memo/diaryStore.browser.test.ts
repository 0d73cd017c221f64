import { signInAs, signInAsNewAccount, signOutOfPage } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TestAccount } from '../../../cloud/controls/client';
import {
  getDiaryEntriesRaw,
  loadDiaryEntries,
  retainDiaryEntries,
  saveDiaryEntry,
  updateDiaryEntryText,
  upsertDiaryEntries,
} from './diaryStore';

const COVER = 'data:image/png;base64,AAAA';
const CREATED = '2024-05-01T00:00:00.000Z';

let me: TestAccount;
beforeEach(async () => {
  me = await signInAsNewAccount();
});
afterEach(() => vi.restoreAllMocks());

const storedIds = () => getDiaryEntriesRaw().map(({ id }) => id);

function leaveLegacyList(entries: object[]) {
  localStorage.setItem('memo_diary_entries', JSON.stringify(entries));
  localStorage.removeItem('diary_store_v2_migrated');
  localStorage.removeItem('diary_store_time_model_migrated');
}

test('saved entries go first and merged ones last; an update keeps its place and its cover', async () => {
  await saveDiaryEntry({ id: 'a', image: COVER, pendingSync: true });
  await saveDiaryEntry({ id: 'b', image: '' });
  expect(await upsertDiaryEntries([{ id: 'c' }, { id: 'a', text: 'new', image: '' }])).toEqual([
    { id: 'b', image: '' },
    { id: 'a', text: 'new', image: COVER },
    { id: 'c', image: '' },
  ]);
  expect(localStorage.getItem(`memo_diary_entries_${me.session.user.id}`)).not.toContain(COVER);
});

test("a save that waits for its cover doesn't undo what was written meanwhile", async () => {
  await upsertDiaryEntries([{ id: 'edited' }, { id: 'dropped' }]);
  const saving = saveDiaryEntry({ id: 'new', image: COVER });
  updateDiaryEntryText('edited', 'changed');
  await Promise.all([retainDiaryEntries(new Set(['edited'])), saving]);
  expect(await loadDiaryEntries()).toEqual([
    { id: 'new', image: COVER },
    { id: 'edited', text: 'changed', textUnsent: true, image: '' },
  ]);
});

test('a write keeps the memo that another tab has saved', async () => {
  await saveDiaryEntry({ id: 'here' });
  const otherTabsList = [{ id: 'there', pendingSync: true }, ...getDiaryEntriesRaw()];
  localStorage.setItem(`memo_diary_entries_${me.session.user.id}`, JSON.stringify(otherTabsList));
  updateDiaryEntryText('here', 'changed');
  expect(storedIds()).toEqual(['there', 'here']);
});

test('a memo that a full storage refuses is stored with the next write', async () => {
  await saveDiaryEntry({ id: 'first' });
  vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  await expect(saveDiaryEntry({ id: 'refused' })).rejects.toThrow('full');
  updateDiaryEntryText('first', 'changed');
  expect(localStorage.getItem(`memo_diary_entries_${me.session.user.id}`)).toContain('refused');
});

test('a save stays with the account that began it', async () => {
  const other = await signInAsNewAccount();
  await signInAs(me);
  const saving = saveDiaryEntry({ id: 'mine', image: COVER });
  await signInAs(other);
  await saving;
  expect(storedIds()).toEqual([]);
  await signInAs(me);
  expect(storedIds()).toEqual(['mine']);
});

test('a cover that IndexedDB refuses is kept inline', async () => {
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(() => {
    throw new Error('blocked');
  });
  expect(await saveDiaryEntry({ id: 'a', image: COVER })).toEqual([{ id: 'a', image: COVER }]);
});

test('the list of an old app version is merged into the account’s entries once, as unsent', async () => {
  leaveLegacyList([
    { id: '1700000000000', image: COVER },
    { id: 'own', text: 'older' },
  ]);
  expect(await saveDiaryEntry({ id: 'own', text: 'newer', createdAt: CREATED })).toEqual([
    { id: 'own', text: 'newer', createdAt: CREATED, image: '' },
    {
      id: expect.stringMatching(/^[\da-f-]{36}$/),
      createdAt: '2023-11-14T22:13:20.000Z',
      image: COVER,
      pendingSync: true,
    },
  ]);
  await signInAsNewAccount();
  expect(await loadDiaryEntries()).toEqual([]);
});

test('signed out, the old list is converted in place', async () => {
  await signOutOfPage();
  leaveLegacyList([{ id: 'old', image: COVER }]);
  expect(await saveDiaryEntry({ id: 'new', image: COVER, createdAt: CREATED })).toEqual([
    { id: 'new', image: COVER, createdAt: CREATED },
    { id: 'old', image: COVER },
  ]);
});
