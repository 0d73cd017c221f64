import { uploadMemo } from '@testing/memos';
import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { getVaultTextNote, saveVaultTextNote } from '@/services/vault/textNotes';
import { deleteVaultMemo, getVaultItem, putVaultMemo } from '@/services/vault/vaultItems';
import { syncDiaryFromCloud } from './cloudSync';
import { deleteDiaryEntry } from './deleteDiaryEntry';
import {
  getDiaryEntriesRaw,
  loadDiaryEntries,
  saveDiaryEntry,
  updateDiaryEntryText,
  upsertDiaryEntries,
} from './diaryStore';
import { editMemoText } from './unsentMemos';

const COVER = 'data:image/png;base64,AAAA';
const ROWS = '/rest/v1/creative_vault_items';
const LIST = `${ROWS}*module=in*`;
const MEMO = '/api/creative-vault/memo/';
const EMPTY_MEMO = { module: 'diary', title: null, body: null, image_url: null, metadata: {} } as const;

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

const backOnline = () => window.dispatchEvent(new Event('online'));

test('an edited text replaces only the text of its memo, as soon as there is a connection', async () => {
  const note = await saveVaultTextNote('风很大');
  const metadata = { cover_image: COVER, image_asset_id: 'sea', text_note_id: note.id };
  const id = await uploadMemo({ title: '海', body: '风很大', metadata });
  await syncDiaryFromCloud();
  await world.addFault({ method: 'PUT', path: MEMO, cut: true });
  editMemoText(id, '风小了');
  backOnline();
  await untilCalled(MEMO);
  editMemoText(id, '风停了');
  await world.clearFaults();
  backOnline();
  await expect
    .poll(() => getVaultItem(id))
    .toMatchObject({ title: '海', body: '风停了', metadata: { cover_image: COVER, image_asset_id: 'sea' } });
  const item = await getVaultItem(id);
  expect(await getVaultTextNote(item!.metadata!.text_note_id!)).toMatchObject({ body: '风停了' });
  await expect.poll(() => getDiaryEntriesRaw()[0]?.textUnsent).toBe(false);
});

test('an edit that arrives late does not bring back a memo that was deleted elsewhere', async () => {
  const id = await uploadMemo({ body: '风' });
  await syncDiaryFromCloud();
  await world.addFault({ method: 'GET', path: `${ROWS}?*id=eq.${id}`, held: true });
  await world.forgetCalls();
  editMemoText(id, '大风');
  backOnline();
  await untilCalled(ROWS);
  await deleteVaultMemo(id);
  await world.letGo();
  await expect.poll(() => getDiaryEntriesRaw()[0]?.textUnsent).toBe(false);
  expect(await getVaultItem(id)).toBeNull();
});

test('edits of old app versions are found and sent, unless the server has a newer text', async () => {
  const [edited, changedElsewhere] = [await uploadMemo({ body: '风' }), await uploadMemo({ body: '雨' })];
  await putVaultMemo(changedElsewhere, { ...EMPTY_MEMO, body: '大雨' });
  await upsertDiaryEntries([
    { id: edited, text: '大风' },
    { id: changedElsewhere, text: '雨' },
  ]);
  await syncDiaryFromCloud();
  backOnline();
  await expect.poll(() => getVaultItem(edited)).toMatchObject({ body: '大风' });
  expect(await getVaultItem(changedElsewhere)).toMatchObject({ body: '大雨' });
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

  await world.addFault({ method: 'DELETE', path: MEMO, status: 500, times: 1 });
  await expect(deleteDiaryEntry(id)).rejects.toMatchObject({ status: 500 });
  expect(localIds()).toEqual([id]);

  expect(await deleteDiaryEntry(id)).toEqual([]);
  expect(await getVaultItem(id)).toBeNull();
  await expect.poll(() => getVaultTextNote(note.id)).toBeNull();

  await putVaultMemo(id, EMPTY_MEMO);
  expect(await syncDiaryFromCloud(true)).toEqual([]);
});

test('a memo that was never known to arrive can be deleted without a connection, on the server too', async () => {
  const id = await uploadMemo();
  await saveDiaryEntry({ id, text: '风', pendingSync: true });
  await world.addFault({ path: '/', cut: true });
  expect(await deleteDiaryEntry(id)).toEqual([]);
  await world.clearFaults();
  backOnline();
  await expect.poll(() => getVaultItem(id)).toBeNull();
});
