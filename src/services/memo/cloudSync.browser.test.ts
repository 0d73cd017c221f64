/*
 * Runs the memo sync against a server whose requests can be held, cut or failed, to check what
 * survives when two devices, lost answers, account changes and a full storage get in each other's
 * way. `uploadMemo` and direct vault writes play the other device, `syncDiaryFromCloud` pulls, and
 * `backOnline` prompts the sending of unsent changes. Tests of a race add a held fault first, wait
 * until the request was made, change something, and then let it go. Sending goes on in the
 * background, so its results are polled.
 */
import { fillStorage } from '@testing/fullStorage';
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
  markMemoEdit,
  retainDiaryEntries,
  saveDiaryEntry,
  updateDiaryEntryText,
  upsertDiaryEntries,
} from './diaryStore';
import { keepAsNewMemo } from './keepAsNewMemo';
import { editMemoText, sendUnsentMemos } from './unsentMemos';

const COVER = 'data:image/png;base64,AAAA';
const ROWS = '/rest/v1/creative_vault_items';
/**
 * Matches the request for the memo list, but not those for single rows or for covers.
 */
const LIST = `${ROWS}*module=in*`;
const MEMO = '/api/creative-vault/memo/';
const EMPTY_MEMO = { module: 'diary', title: null, body: null, image_url: null, metadata: {} } as const;

// The faults go first, as one left by the previous test could block the sign-in. A new account
// starts without memos, and the calls of the sign-in itself are forgotten.
beforeEach(async () => {
  await world.clearFaults();
  await signInAsNewAccount();
  await world.forgetCalls();
});

const localIds = () => getDiaryEntriesRaw().map(({ id }) => id);
/**
 * Looks at the calls since the last `forgetCalls`, so a test with an earlier sync has to forget
 * its calls before it waits for the next list.
 */
const wasListed = async () => (await world.calls()).some(({ path }) => path.includes('module=in'));

test('adds the memos of another device, fills in recordings and drops what was deleted there', async () => {
  const diary = await uploadMemo({ title: '海', body: '风很大', metadata: { cover_image: COVER } });
  const voice = await uploadMemo({ module: 'voice', metadata: { audio_asset_id: 'take', duration_ms: 9 } });
  // The first entry isn't pending, so its absence from the server's list means a deletion; the
  // second is pending and stays. The recording gets its missing asset id, but keeps its own
  // duration of 5 against the server's 9.
  await upsertDiaryEntries([
    { id: 'deleted elsewhere' },
    { id: 'offline', pendingSync: true },
    { id: voice, kind: 'voice', text: 'edited here', durationMs: 5 },
  ]);

  await syncDiaryFromCloud();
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
  // Looks just like 'stale': not pending, and not in the list. What saves it is that it is missing
  // from the snapshot taken before the list was requested.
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
  // The held list belongs to the first account. `pull` compares the account after the answer and
  // drops the rows.
  await signInAsNewAccount();
  await world.letGo();
  await syncing;
  expect(localIds()).toEqual([]);
});

test('an empty or a failed list removes nothing, and the failed one is requested again', async () => {
  // Not pending, so a list without it would normally count as its deletion. This account has no
  // memos on the server, which makes the second list empty.
  await saveDiaryEntry({ id: 'kept' });
  await world.addFault({ path: LIST, status: 500, times: 1 });
  await expect(syncDiaryFromCloud()).rejects.toMatchObject({ status: 500 });
  expect(localIds()).toEqual(['kept']);
  // Needs no `force`, because the time of a sync is recorded only when it has completed.
  await syncDiaryFromCloud();
  expect(localIds()).toEqual(['kept']);
  expect(await wasListed()).toBe(true);
});

test('new memos are listed before their covers are read, and not added again when deleted meanwhile', async () => {
  const metadata = { cover_image: COVER };
  // More than one group of covers: with a group size of 10, the 12 memos are read as 10 and 2.
  const ids = await Promise.all(Array.from({ length: 12 }, () => uploadMemo({ metadata })));
  await world.addFault({ path: `${ROWS}*select=metadata*`, held: true });
  const syncing = syncDiaryFromCloud();
  await expect.poll(localIds).toHaveLength(ids.length);
  // Deletes the first memo on the server and on the device while its cover is still on the way.
  // The late cover must not bring the entry back, so 11 remain.
  await deleteVaultMemo(localIds()[0]!);
  await retainDiaryEntries(new Set(localIds().slice(1)));
  await world.letGo();
  await syncing;
  const entries = await loadDiaryEntries();
  expect(entries.map(({ image }) => image)).toEqual(Array(ids.length - 1).fill(COVER));
});

test('a memo whose cover could not be read gets it with the next sync, and keeps its edited text', async () => {
  const id = await uploadMemo({ body: '风', metadata: { cover_image: COVER } });
  await world.addFault({ path: '/rest/v1/creative_vault_items*select=metadata*', status: 500 });
  await syncDiaryFromCloud();
  expect(await loadDiaryEntries()).toMatchObject([{ id, text: '风', image: '' }]);
  updateDiaryEntryText(id, '大风');
  // Forced, because the sync before it completed in spite of the unread cover, and another one
  // within 60 seconds would be skipped.
  await syncDiaryFromCloud(true);
  await world.clearFaults();
  await syncDiaryFromCloud(true);
  expect(await loadDiaryEntries()).toMatchObject([{ id, text: '大风', image: COVER }]);
});

/**
 * Imitates the browser's event for a regained connection, so that tests needn't wait for a later
 * attempt.
 */
const backOnline = () => window.dispatchEvent(new Event('online'));

test('an edited text replaces only the text of its memo, as soon as there is a connection', async () => {
  const note = await saveVaultTextNote('风很大');
  const metadata = { cover_image: COVER, image_asset_id: 'sea', text_note_id: note.id };
  const id = await uploadMemo({ title: '海', body: '风很大', metadata });
  await syncDiaryFromCloud();
  // The first edit is tried and cut, and a second one replaces it before the connection returns.
  // The server must end up with the latest text, in the memo and in the linked text note, while
  // title, cover and asset id stay.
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

/** Edits the memo as another device would. */
const editElsewhere = (id: string, body: string) => putVaultMemo(id, { ...EMPTY_MEMO, body });
const localEntry = (id: string) => getDiaryEntriesRaw().find((entry) => entry.id === id);
/** Edits the text here, and runs `change` when the memo's row was read but not written yet. */
async function duringSend(id: string, text: string, change: () => Promise<void>) {
  // Holds reads only, so that the writes made by `change` get through. The calls are forgotten
  // next, or an earlier request to the same path would end the wait too soon.
  await world.addFault({ method: 'GET', path: `${ROWS}?*id=eq.${id}`, held: true });
  await world.forgetCalls();
  editMemoText(id, text);
  backOnline();
  await untilCalled(ROWS);
  await change();
  await world.letGo();
}
const bodyOf = async (id: string) => (await getVaultItem(id))?.body;

test('texts of another device are taken, also an emptied one, but not over an edit', async () => {
  const ids = await Promise.all(['风', '雨', '雪', '云'].map((body) => uploadMemo({ body })));
  const [changed, emptied, unsent, editedMeanwhile] = ids as [string, string, string, string];
  await syncDiaryFromCloud();
  for (const id of ids) await editElsewhere(id, id === emptied ? '' : '别处');
  // Edited before the snapshot of the sync, whereas `editedMeanwhile` is edited after it, with the
  // list already requested. Both have to keep their local text.
  updateDiaryEntryText(unsent, '大雪');
  await world.addFault({ path: LIST, held: true });
  await world.forgetCalls();
  const syncing = syncDiaryFromCloud(true);
  await expect.poll(wasListed).toBe(true);
  updateDiaryEntryText(editedMeanwhile, '白云');
  await world.letGo();
  await syncing;
  expect([changed, emptied, unsent, editedMeanwhile].map((id) => localEntry(id)?.text)).toEqual([
    '别处',
    '',
    '大雪',
    '白云',
  ]);
});

test('what two devices have added to a text is joined, also when answers are lost or cross', async () => {
  const id = await uploadMemo({ body: '周一。' });
  await syncDiaryFromCloud();
  // The request arrives and only its answer is lost: the server has the new text, while the device
  // still counts it as unsent.
  await world.addFault({ method: 'PUT', path: MEMO, cut: 'answer', times: 1 });
  editMemoText(id, '周一。这里。');
  backOnline();
  await expect.poll(() => bodyOf(id)).toBe('周一。这里。');
  await editElsewhere(id, '周一。这里。别处。');
  // Replaces a sentence that has arrived, though the device doesn't know that.
  editMemoText(id, '周一。家里。');
  backOnline();
  // 家里。 takes the place of 这里。, and 别处。 stays. If the join still started from 周一。, it would take
  // 这里。 for an addition of the other device and keep it.
  await expect.poll(() => bodyOf(id)).toBe('周一。家里。别处。');
  await expect.poll(() => localEntry(id)).toMatchObject({ textUnsent: false, isTextJoined: true });

  // The other device adds 周日。 at the start after the row was read, while this one adds 晚上。 at the
  // end. Writing the text joined from the old row would lose 周日。.
  await duringSend(id, '周一。家里。别处。晚上。', () => editElsewhere(id, '周日。周一。家里。别处。'));
  await expect.poll(() => bodyOf(id)).toBe('周日。周一。家里。别处。晚上。');
  await expect.poll(() => localEntry(id)?.text).toBe('周日。周一。家里。别处。晚上。');
});

test('an edit that a full storage refuses is reported, and sent all the same', async () => {
  const id = await uploadMemo({ body: '风' });
  await syncDiaryFromCloud();
  // Refuses the writes of the entry list only. The edit must still be sent from memory.
  const report = fillStorage((key) => key.startsWith('memo_diary_entries'));
  editMemoText(id, '大风');
  expect(report).toHaveBeenCalled();
  backOnline();
  await expect.poll(() => bodyOf(id)).toBe('大风');
});

test('an edit knows what it was typed over, though another text arrives before it is saved', async () => {
  const id = await uploadMemo({ body: '周一。' });
  await syncDiaryFromCloud();
  // Records 周一。 as the text being typed over. Without it, the edit below would be compared with
  // the pulled 周一。别处。 and look like a deletion of 别处。.
  markMemoEdit(id, '周一。');
  await editElsewhere(id, '周一。别处。');
  await syncDiaryFromCloud(true);
  expect(localEntry(id)?.text).toBe('周一。别处。');
  updateDiaryEntryText(id, '周一。这里。');
  expect(localEntry(id)).toMatchObject({ text: '周一。别处。这里。', isTextJoined: true });
});

test('texts of old app versions are joined with the server’s, unless only this device has edited them', async () => {
  // The first row stays as it was uploaded, so the 风。 that is missing here was deleted on this
  // device, and the deletion wins. The second is changed on both sides and is joined, which keeps
  // 大雨。 as well as the local sentences.
  const [edited, changedElsewhere] = [
    await uploadMemo({ body: '风。雨。' }),
    await uploadMemo({ body: '雨。' }),
  ];
  await editElsewhere(changedElsewhere, '雨。大雨。');
  await upsertDiaryEntries([
    { id: edited, text: '雨。' },
    { id: changedElsewhere, text: '雨。只有这里有。' },
  ]);
  updateDiaryEntryText(changedElsewhere, '雨。只有这里有。还有。');
  await syncDiaryFromCloud();
  backOnline();
  await expect.poll(() => bodyOf(edited)).toBe('雨。');
  await expect.poll(() => bodyOf(changedElsewhere)).toBe('雨。大雨。只有这里有。还有。');
});

test('a first upload that is repeated leaves later edits of another device alone', async () => {
  const id = await uploadMemo({ body: '风。' });
  // The row exists, but the entry is still pending, as after an upload whose answer was lost.
  // Sending it again must join the texts instead of writing 风。这里。 over 别处。.
  await saveDiaryEntry({ id, text: '风。', pendingSync: true });
  await editElsewhere(id, '风。别处。');
  updateDiaryEntryText(id, '风。这里。');
  sendUnsentMemos();
  backOnline();
  await expect.poll(() => bodyOf(id)).toBe('风。别处。这里。');
});

test.each(['before the sync', 'during the upload of the edit'])(
  'an edited memo that another device deletes %s stays here, and can be kept as a new one',
  async (moment) => {
    const id = await uploadMemo({ title: '海', body: '风', metadata: { cover_image: COVER } });
    // Keeps the server's list from being empty after the deletion, since an empty list removes
    // nothing.
    await uploadMemo();
    await syncDiaryFromCloud();
    if (moment === 'before the sync') {
      // The edit has only begun and no text has changed yet. This mark alone must keep the entry
      // when the sync finds its row gone.
      markMemoEdit(id, '风');
      await deleteVaultMemo(id);
      await syncDiaryFromCloud(true);
      editMemoText(id, '大风');
    } else {
      await duringSend(id, '大风', () => deleteVaultMemo(id));
    }
    await expect.poll(() => localEntry(id)).toMatchObject({ text: '大风', isDeletedElsewhere: true });
    // A further sync must neither drop the marked entry nor upload it again under its old id.
    await syncDiaryFromCloud(true);
    expect(await getVaultItem(id)).toBeNull();

    await keepAsNewMemo(id);
    backOnline();
    // Found by its title, because the test doesn't know the id of the new memo.
    const kept = (await loadDiaryEntries()).find(({ title }) => title === '海');
    expect(kept).toMatchObject({ title: '海', text: '大风', image: COVER });
    await expect.poll(() => getVaultItem(kept!.id)).toMatchObject({ title: '海', body: '大风' });
  },
);

test('a second sync is skipped unless it is forced or another account’s', async () => {
  await uploadMemo();
  await syncDiaryFromCloud();
  await uploadMemo();
  await syncDiaryFromCloud();
  expect(localIds()).toHaveLength(1);
  await syncDiaryFromCloud(true);
  expect(localIds()).toHaveLength(2);
  // The throttle is kept per account, so the first sync of this one runs at once.
  await signInAsNewAccount();
  await uploadMemo();
  await syncDiaryFromCloud();
  expect(localIds()).toHaveLength(1);
});

test('a deletion changes nothing until the server accepts it, and no sync undoes it', async () => {
  const note = await saveVaultTextNote('再见');
  const id = await uploadMemo({ metadata: { text_note_id: note.id } });
  await syncDiaryFromCloud();

  // The first attempt fails, and the entry has to stay in the list; the second succeeds and also
  // removes the linked text note.
  await world.addFault({ method: 'DELETE', path: MEMO, status: 500, times: 1 });
  await expect(deleteDiaryEntry(id)).rejects.toMatchObject({ status: 500 });
  expect(localIds()).toEqual([id]);

  expect(await deleteDiaryEntry(id)).toEqual([]);
  expect(await getVaultItem(id)).toBeNull();
  await expect.poll(() => getVaultTextNote(note.id)).toBeNull();

  // Puts the row back, as a late write of another device could. The tombstone of the deletion
  // keeps the sync from adding it again.
  await putVaultMemo(id, EMPTY_MEMO);
  await syncDiaryFromCloud(true);
  expect(localIds()).toEqual([]);
});

test('a memo that was never known to arrive can be deleted without a connection, on the server too', async () => {
  const id = await uploadMemo();
  // The server has the memo, but the entry is pending. Its deletion therefore succeeds offline at
  // once, and must still be sent later, as a row may exist.
  await saveDiaryEntry({ id, text: '风', pendingSync: true });
  await world.addFault({ path: '/', cut: true });
  expect(await deleteDiaryEntry(id)).toEqual([]);
  await world.clearFaults();
  backOnline();
  await expect.poll(() => getVaultItem(id)).toBeNull();
});

test('a full storage brings no deleted memo back, neither here nor on the server', async () => {
  const uploaded = await uploadMemo();
  const unsent = await uploadMemo();
  await syncDiaryFromCloud();
  await saveDiaryEntry({ id: unsent, pendingSync: true });
  // Only the shorter list makes room for the record of an unsent deletion.
  const report = fillStorage((key) =>
    key.includes('deletions') ? localIds().includes(unsent) : key.includes('tombstones'),
  );
  // The record of the deletion is refused as long as the entry is in the list, so it can be stored
  // only after the shorter list was written.
  expect(await deleteDiaryEntry(unsent)).toHaveLength(1);
  backOnline();
  await expect.poll(() => getVaultItem(unsent)).toBeNull();
  await deleteDiaryEntry(uploaded);
  expect(report).toHaveBeenCalled();
  // The tombstone of this memo couldn't be stored, so the running app must remember it by itself
  // when the row reappears.
  await putVaultMemo(uploaded, EMPTY_MEMO);
  await syncDiaryFromCloud(true);
  expect(localIds()).toEqual([]);
});

test('with a full storage, memos of another device still arrive whole, and its deletions too', async () => {
  const deleted = await uploadMemo();
  await syncDiaryFromCloud();
  const id = await uploadMemo({ body: '风', metadata: { cover_image: COVER } });
  await deleteVaultMemo(deleted);
  // Refuses the entry list before the sync, so both the new memo with its cover and the removal of
  // the old one have to take effect without being stored.
  const report = fillStorage((key) => key.startsWith('memo_diary_entries'));
  await syncDiaryFromCloud(true);
  expect(await loadDiaryEntries()).toMatchObject([{ id, text: '风', image: COVER }]);
  expect(report).toHaveBeenCalled();
});

test('a device that was always full takes over what another one deletes from a text', async () => {
  const id = await uploadMemo({ body: '风很大。海很蓝。' });
  fillStorage();
  await syncDiaryFromCloud();
  // Takes 海很蓝。 out of the text. If the refused writes made the second sync forget that the texts
  // had been compared, it would join them, restore the sentence and mark the text as unsent.
  await putVaultMemo(id, { ...EMPTY_MEMO, body: '风很大。' });
  await syncDiaryFromCloud(true);
  expect(getDiaryEntriesRaw()).toMatchObject([{ id, text: '风很大。', textUnsent: undefined }]);
});

test('the deletion of an unsent memo reaches the server, though a full storage refuses both', async () => {
  const id = await uploadMemo();
  fillStorage();
  // The refused save may reject, which is ignored here: what counts is that the deletion still
  // reaches the row that exists on the server.
  await saveDiaryEntry({ id, pendingSync: true }).catch(() => {});
  await deleteDiaryEntry(id);
  backOnline();
  await expect.poll(() => getVaultItem(id)).toBeNull();
});
