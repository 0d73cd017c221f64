import { simulatePhoneShell } from '@testing/phoneShell';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const shell = simulatePhoneShell();
const { signInAsNewAccount } = await import('@testing/world');
const { clearAccountQueryCache } = await import('@/services/api/accountQueryCache');
const { localDatabase } = await import('@/lib/storage/indexedDb');
const { keepMemoUpload } = await import('@/services/memo/unsentMemos');
const { putVoiceBlob } = await import('@/services/memo/voiceCache');
const { SESSION_STORAGE_KEY } = await import('@/platform/sessionShapes');
const { clearStoredSession, getAuthUid } = await import('@/platform/storedSession');
const { purgeLocalAccountData, resumePendingPurge } = await import('./accountPurge');

const PENDING = 'vesaro-account-purge-pending';
const kept = {
  i18n_lang: 'en',
  'vesaro-app-theme': 'light',
  'vesaro-theme-v2': 'x',
  vesaro_privacy_consent_v1: '{}',
  vesaro_wechat_share_refs_v1: '{}',
  vesaro_fastest_download_domain: 'a',
};

/** Opens a database as a module of the app or another tab would. */
async function openDatabase(name: string): Promise<IDBDatabase> {
  const request = indexedDB.open(name, 1);
  await new Promise((resolve) => {
    request.onsuccess = resolve;
  });
  return request.result;
}

const databaseNames = async () => (await indexedDB.databases()).map(({ name }) => name);

beforeEach(async () => {
  localStorage.clear();
  for (const [key, value] of Object.entries({ ...kept, vesaro_history: '[]', 'some-other': '1' }))
    localStorage.setItem(key, value);
  sessionStorage.setItem('vesaro_draft', '1');
  shell.answer('VesaroMusicPlayer.stop', {});
  shell.answer('VesaroMusicPlayer.clearAudioCache', {});
  await signInAsNewAccount();
});
afterEach(() => localStorage.clear());

test('everything of the account goes, what belongs to the device stays', async () => {
  const diary = localDatabase({
    name: 'vesaro-diary-cache',
    version: 1,
    upgrade: (db) => void db.createObjectStore('entries'),
  });
  await diary.run('entries', 'readwrite', (store) => store.put('text', 'key'));
  (await openDatabase('vesaro-added-later')).close();
  (await openDatabase('foreign')).close();
  await caches.open('pictures');

  expect(await purgeLocalAccountData(getAuthUid()!)).toBe(true);
  expect({ ...localStorage }).toEqual(kept);
  expect(sessionStorage).toHaveLength(0);
  expect(await databaseNames()).toEqual(['foreign']);
  expect(await caches.keys()).toEqual([]);
  expect(getAuthUid()).toBeNull();
  expect(shell.calls('VesaroMusicPlayer.stop')).toHaveLength(1);
});

test("another account's unsent work stays", async () => {
  const [other, memo, picture] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()];
  const ofOther = {
    [`life_sim_data_v4__${other}`]: '[1]',
    vesaro_local_work_owner: other,
    mbti_short_state_v4: '{}',
    [`memo_diary_entries_${other}`]: JSON.stringify([{ id: memo }]),
    [`vesaro_typed:${other}`]: JSON.stringify({ post: [picture] }),
  };
  const own = getAuthUid()!;
  const profileId = crypto.randomUUID();
  const ofOwn = { [`vesaro_typed:${own}`]: '{}', [`vesaro_chat_drafts:${profileId}`]: '{}' };
  for (const [key, text] of Object.entries({ ...ofOther, ...ofOwn })) localStorage.setItem(key, text);
  await keepMemoUpload({ id: memo, title: '', image: null, globalParams: null, coverDataUrl: '' });
  const recording = { blob: new Blob(['a']), mimeType: 'audio/webm', durationMs: 1, createdAt: 0 };
  const recordings = [memo, `draft_${other}`, `draft_${own}`, crypto.randomUUID()];
  for (const id of recordings) await putVoiceBlob({ id, ...recording });

  expect(await purgeLocalAccountData(own, profileId)).toBe(true);
  expect({ ...localStorage }).toEqual({ ...kept, ...ofOther });
  expect(await databaseNames()).toContain('vesaro-unsent-memos');
  const left = await openDatabase('vesaro-voice-cache');
  const keys = left.transaction('voice_blobs').objectStore('voice_blobs').getAllKeys();
  await vi.waitFor(() => expect(keys.readyState).toBe('done'));
  expect(keys.result).toEqual([memo, `draft_${other}`].sort());
  left.close();
});

test('whoever has signed in since stays signed in', async () => {
  const former = getAuthUid();
  const { session } = await signInAsNewAccount();
  localStorage.setItem(SESSION_STORAGE_KEY, 'where the keystore fails');
  expect(await purgeLocalAccountData(former)).toBe(true);
  expect(getAuthUid()).toBe(session.user.id);
  expect({ ...localStorage }).toEqual({ ...kept, [SESSION_STORAGE_KEY]: expect.any(String) });
});

test('what could not be removed is tried again at the next start', async () => {
  shell.answer('VesaroMusicPlayer.stop', { refuses: 'busy' });
  const holder = await openDatabase('vesaro-account-query-cache');
  const cleared = shell.calls('VesaroMusicPlayer.clearAudioCache').length;
  const start = performance.now();
  expect(await purgeLocalAccountData()).toBe(false);
  expect(performance.now() - start).toBeGreaterThan(1900);
  expect(shell.calls('VesaroMusicPlayer.clearAudioCache')).toHaveLength(cleared + 1);
  expect({ ...localStorage }).toEqual({ ...kept, [PENDING]: expect.any(String) });
  // The sign-out that follows must not wait for the other tab.
  await clearAccountQueryCache();

  holder.close();
  // The purge must not touch the next account's data.
  const { session } = await signInAsNewAccount();
  localStorage.setItem('life_sim_data_v4', '[]');
  await resumePendingPurge();
  expect(localStorage.getItem(PENDING)).toContain('player');
  expect(getAuthUid()).toBe(session.user.id);
  expect(localStorage.getItem('life_sim_data_v4')).toBe('[]');
  await clearStoredSession();
  localStorage.removeItem('life_sim_data_v4');
  shell.answer('VesaroMusicPlayer.stop', {});
  await resumePendingPurge();
  expect({ ...localStorage }).toEqual(kept);
});

test('a start without an interrupted purge removes nothing', async () => {
  await resumePendingPurge();
  expect(localStorage.getItem('some-other')).toBe('1');
});
