import { uploadMemo } from '@testing/memos';
import { signInAsNewAccount, world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { getVaultTextNote, saveVaultTextNote } from '@/services/vault/textNotes';
import { getVaultItem, putVaultMemo } from '@/services/vault/vaultItems';
import { syncDiaryFromCloud } from './cloudSync';
import { deleteDiaryEntry } from './deleteDiaryEntry';
import {
  getDiaryEntriesRaw,
  loadDiaryEntries,
  saveDiaryEntry,
  updateDiaryEntryText,
  upsertDiaryEntries,
} from './diaryStore';

const COVER = 'data:image/png;base64,AAAA';
const LIST = '/rest/v1/creative_vault_items*module=in*';

beforeEach(async () => {
  await world.clearFaults();
  await signInAsNewAccount();
  await world.forgetCalls();
});

const localIds = () => getDiaryEntriesRaw().map(({ id }) => id);
const wasListed = async () => (await world.calls()).some(({ path }) => path.includes('module=in'));

test('adds the memos of another device, fills in recordings and drops what was deleted there', async () => {
  const diary = await uploadMemo({ title: '海', body: '风很大', metadata: { cover_image: COVER } });
  const voice = await uploadMemo({ module: 'voice', metadata: { audio_asset_id: 'take', duration_ms: 9 } });
  await upsertDiaryEntries([
    { id: 'deleted elsewhere' },
    { id: 'offline', pendingSync: true },
    { id: voice, kind: 'voice', text: 'edited here', durationMs: 5 },
  ]);

  expect((await syncDiaryFromCloud())[0]).toMatchObject({ id: diary, image: COVER });
  expect(await loadDiaryEntries()).toMatchObject([
    { id: 'offline', pendingSync: true },
    { id: voice, text: 'edited here', audioAssetId: 'take', durationMs: 5, storageKey: voice },
    { id: diary, kind: 'diary', title: '海', text: '风很大', image: COVER },
  ]);
});

test('a memo that is written and uploaded during a sync survives its cleanup', async () => {
  const remote = await uploadMemo();
  await saveDiaryEntry({ id: 'stale' });
  await world.addFault({ path: LIST, held: true });
  const syncing = syncDiaryFromCloud();
  await expect.poll(wasListed).toBe(true);
  await saveDiaryEntry({ id: 'meanwhile', pendingSync: false });
  await world.letGo();
  await syncing;
  expect(localIds()).toEqual(['meanwhile', remote]);
});

test('a list that arrives after a sign-out never reaches the next account', async () => {
  await uploadMemo();
  await world.addFault({ path: LIST, held: true });
  const syncing = syncDiaryFromCloud();
  await expect.poll(wasListed).toBe(true);
  await signInAsNewAccount();
  await world.letGo();
  expect(await syncing).toEqual([]);
});

test('an empty or a failed list removes nothing, and the failed one is requested again', async () => {
  await saveDiaryEntry({ id: 'kept' });
  await world.addFault({ path: LIST, status: 500, times: 1 });
  await expect(syncDiaryFromCloud()).rejects.toMatchObject({ status: 500 });
  expect(localIds()).toEqual(['kept']);
  expect(await syncDiaryFromCloud()).toMatchObject([{ id: 'kept' }]);
  expect(await wasListed()).toBe(true);
});

test('a memo whose cover could not be read gets it with the next sync, and keeps its edited text', async () => {
  const id = await uploadMemo({ body: '风', metadata: { cover_image: COVER } });
  await world.addFault({ path: '/rest/v1/creative_vault_items*select=metadata*', status: 500 });
  expect(await syncDiaryFromCloud()).toMatchObject([{ id, text: '风', image: '' }]);
  updateDiaryEntryText(id, '大风');
  await syncDiaryFromCloud(true);
  await world.clearFaults();
  await syncDiaryFromCloud(true);
  expect(await loadDiaryEntries()).toMatchObject([{ id, text: '大风', image: COVER }]);
});

test('a second sync is skipped unless it is forced or another account’s', async () => {
  await uploadMemo();
  await syncDiaryFromCloud();
  await uploadMemo();
  expect(await syncDiaryFromCloud()).toHaveLength(1);
  expect(await syncDiaryFromCloud(true)).toHaveLength(2);
  await signInAsNewAccount();
  await uploadMemo();
  expect(await syncDiaryFromCloud()).toHaveLength(1);
});

test('a deletion changes nothing until the server accepts it, and no sync undoes it', async () => {
  const note = await saveVaultTextNote('再见');
  const id = await uploadMemo({ metadata: { text_note_id: note.id } });
  await syncDiaryFromCloud();

  await world.addFault({ method: 'DELETE', path: '/api/creative-vault/memo/', status: 500, times: 1 });
  await expect(deleteDiaryEntry(id)).rejects.toMatchObject({ status: 500 });
  expect(localIds()).toEqual([id]);

  expect(await deleteDiaryEntry(id)).toEqual([]);
  expect(await getVaultItem(id)).toBeNull();
  await expect.poll(() => getVaultTextNote(note.id)).toBeNull();

  await putVaultMemo(id, { module: 'diary', title: null, body: null, image_url: null, metadata: {} });
  expect(await syncDiaryFromCloud(true)).toEqual([]);
});
