/*
 * Runs the editor's canvas, groups, templates and memos in a real browser against a test server
 * whose requests can be cut, held or refused. A typical test adds an image or saves a memo, sets a
 * fault, and then compares the store, the device's storage and the server's rows. `reload` stands
 * for a restarted page and `nextVisit` for a fresh editor on the same device. The helpers share
 * `store`, which `reload` replaces, so a test must read it anew afterwards. Results of background
 * work are polled, because no promise for them is at hand.
 */
import { fillStorage } from '@testing/fullStorage';
import { solidImage } from '@testing/memos';
import { signInAs, signInAsNewAccount, untilCalled, world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loadImageElement } from '@/lib/canvas/imageCanvas';
import { disposeUserStores } from '@/lib/state/userStore';
import { closeLocalDatabases } from '@/lib/storage/indexedDb';
import { getAuthUid } from '@/platform/storedSession';
import { restSelect } from '@/services/api/backendRest';
import { canvasBlobs } from '@/services/memo/canvas/blobCache';
import { CANVAS_TABLE, type CanvasImageRow, currentCanvasRecords } from '@/services/memo/canvas/records';
import { syncCanvasNow } from '@/services/memo/canvas/upload';
import { syncDiaryFromCloud } from '@/services/memo/cloudSync';
import { deleteDiaryEntry } from '@/services/memo/deleteDiaryEntry';
import { loadDiaryEntries, updateDiaryEntryText } from '@/services/memo/diaryStore';
import { listImageGroups } from '@/services/memo/groups/imageGroups';
import { getVoiceBlob } from '@/services/memo/voiceCache';
import { removeCachedVaultImage } from '@/services/vault/vaultImages';
import { getVaultItem } from '@/services/vault/vaultItems';
import type { TestAccount } from '../../../../cloud/controls/client';
import { confirmCrop, deleteCurrentImage, openCropEditor, restoreCanvas } from './canvas';
import { writeDiaryText } from './diaryDraft';
import { AssetPendingError, saveCanvasAsGroup, showGroup } from './groups';
import {
  applyParticleTemplate,
  changeLook,
  deleteParticleTemplate,
  pullTemplates,
  saveParticleTemplate,
} from './look';
import { keepRecording, readKeptRecording } from './recordingDraft';
import { saveMemo } from './saveMemo';
import { createEditorStore, type EditorStore } from './state';

const ROWS = `/rest/v1/${CANVAS_TABLE}`;
/**
 * A triangle that fits into the 8 by 8 images of `addImage`.
 */
const LASSO = [
  { x: 1, y: 1 },
  { x: 7, y: 1 },
  { x: 4, y: 7 },
];
const RECORDING = {
  blob: new Blob(['sound'], { type: 'audio/webm' }),
  mimeType: 'audio/webm',
  durationMs: 900,
};

/**
 * Kept so that the sign-out test can return to the first account.
 */
let me: TestAccount;
let store: EditorStore;

// Faults go first, since one left by the previous test could block the sign-in. Calls are
// forgotten after it, so that counts start at zero. The template key carries no account id, so a
// new account alone would still see old templates.
beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount();
  await world.forgetCalls();
  localStorage.removeItem('particle_custom_templates');
  store = createEditorStore();
});

// The test of the empty canvas leaves its fake timers on, and a failing test may do so too.
afterEach(() => vi.useRealTimers());

/** Reads the database itself, and not the memory cache of `canvasBlobs`. */
const databaseHolds = (id: string): Promise<boolean> =>
  new Promise((resolve, reject) => {
    const opening = indexedDB.open('vesaro-canvas-cache');
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const db = opening.result;
      // Counting one key gives 0 or 1 without reading the blob. The connection is closed
      // afterwards, as an open one would block a later upgrade or deletion of the database.
      const count = db.transaction('canvas_blobs').objectStore('canvas_blobs').count(id);
      count.onsuccess = () => {
        db.close();
        resolve(count.result > 0);
      };
    };
  });

const serverRows = () => restSelect<CanvasImageRow>(CANVAS_TABLE);
const callsTo = async (method: string, path: string) =>
  (await world.calls()).filter((call) => call.method === method && call.path.startsWith(path));

/**
 * Fills `pendingUpload` by hand in place of `openCropEditor`, so no compression changes the size
 * of 8 by 8. The colour serves as `sourceHash`, which keeps red and blue apart.
 */
async function addImage(color: string, lasso: typeof LASSO | null = LASSO): Promise<void> {
  const url = solidImage(color);
  const blob = new Blob([Uint8Array.from(atob(url.split(',')[1]!), (byte) => byte.charCodeAt(0))], {
    type: 'image/png',
  });
  const image = await loadImageElement(blob, 'unreadable');
  store.setState({
    pendingUpload: {
      blob,
      image,
      width: 8,
      height: 8,
      mime: blob.type,
      sourceHash: color,
      thumbnailDataUrl: '',
    },
  });
  await confirmCrop(store, lasso);
}

/**
 * Uses a new store but keeps what the services hold in memory. Call `reload` first if that must be
 * gone too.
 */
async function nextVisit() {
  const visit = createEditorStore();
  await restoreCanvas(visit, new AbortController().signal);
  return visit.getState().images;
}

test('another device gets the image with its crop and the last of several quick changes', async () => {
  await addImage('red');
  await syncCanvasNow();
  // Just the two timer functions are faked, so that requests and promises run on. Each change
  // comes 1999 ms after the one before, and the last is sent at 1999 + 1 = 2000 ms. A wait that
  // did not start over would send 1.1 or 1.2 as well and break the count of one PATCH.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  for (const exposure of [1.1, 1.2, 1.3]) {
    changeLook(store, { exposure });
    vi.advanceTimersByTime(1999);
  }
  vi.advanceTimersByTime(1);
  vi.useRealTimers();
  await expect.poll(serverRows).toMatchObject([{ particle_params: { exposure: 1.3 } }]);
  expect(await callsTo('PATCH', ROWS)).toHaveLength(1);

  // Without the blob and the record, this device knows as little as another one, so crop and look
  // must come from the server.
  await canvasBlobs.remove(store.getState().images[0]!.id);
  localStorage.removeItem(`memo_canvas_images_${getAuthUid()}`);
  const [image] = await nextVisit();
  expect(image).toMatchObject({ cropPoints: LASSO, params: { exposure: 1.3 } });
  expect([image!.img.naturalWidth, image!.maskCanvas?.width]).toEqual([8, 8]);
});

// The server has the row, but the device has not learned its asset ids. The second sync must fill
// them in from that row and end the pending state.
test('a row whose answer was lost is adopted by the retry', async () => {
  await world.addFault({ method: 'POST', path: ROWS, cut: 'answer' });
  await addImage('red');
  await syncCanvasNow();
  await world.clearFaults();
  await syncCanvasNow();
  const [row] = await serverRows();
  expect(currentCanvasRecords().read()).toMatchObject([
    { pendingSync: false, imageAssetId: row!.image_asset_id, imageCropId: row!.image_crop_id },
  ]);
});

test('an image that is deleted during its upload does not come back', async () => {
  await world.addFault({ method: 'POST', path: ROWS, held: true });
  await addImage('red');
  // The row is on the server while its answer is still held. The deletion thus falls between the
  // write and the moment the device hears of it.
  await expect.poll(serverRows).toHaveLength(1);
  deleteCurrentImage(store);
  await world.letGo();
  await expect.poll(serverRows).toEqual([]);
  expect(await nextVisit()).toEqual([]);
});

/** Ends all work in memory, but keeps the device's storage. */
function reload(): void {
  disposeUserStores();
  store = createEditorStore();
}

const backOnline = async () => {
  // The faults must be gone before the event, which starts the retries at once.
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
};

test('an image that is deleted without a connection stays deleted', async () => {
  await addImage('red');
  await syncCanvasNow();
  // The row outlives the failed DELETE. After the reload, the next visit sees it on the server and
  // must still know from storage that the image was deleted. The event then lets the deletion
  // through.
  await world.addFault({ method: 'DELETE', path: ROWS, cut: true });
  deleteCurrentImage(store);
  await syncCanvasNow();
  reload();
  expect(await nextVisit()).toEqual([]);
  await backOnline();
  await expect.poll(serverRows).toEqual([]);
});

test('an image survives a database that does not open, both when it is added and at the next visit', async () => {
  const fail = () => {
    throw new Error('busy');
  };
  // With the image upload cut and the database shut, the image exists in memory alone. Closing the
  // databases first forces a new `open`, which then throws; a connection still open would bypass
  // the mock.
  await world.addFault({ path: '/storage/v1/object/vault-images', cut: true });
  await closeLocalDatabases();
  const opening = vi.spyOn(IDBFactory.prototype, 'open').mockImplementation(fail);
  await addImage('red');
  opening.mockRestore();
  // The wake event must bring the blob into the database, which `databaseHolds` checks past the
  // cache.
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => databaseHolds(store.getState().images[0]!.id)).toBe(true);

  reload();
  await closeLocalDatabases();
  // Now the blob is stored but can't be read. The visit must not take this for a lost image and
  // drop its record, or the later upload would find nothing to send.
  opening.mockImplementation(fail);
  await nextVisit();
  opening.mockRestore();
  await backOnline();
  await expect.poll(serverRows).toHaveLength(1);
  expect(await nextVisit()).toHaveLength(1);
});

test('an image whose record a full storage refuses is uploaded, and there at the next visit', async () => {
  // Refuses just the canvas records, so the blob can still be stored. The check of `report` proves
  // that the refusal took place.
  const report = fillStorage((key) => key.startsWith('memo_canvas_images'));
  await addImage('red');
  expect(report).toHaveBeenCalled();
  await syncCanvasNow();
  expect(await serverRows()).toHaveLength(1);
  expect(await nextVisit()).toMatchObject([{ cropPoints: LASSO }]);
});

test('an image that is added and deleted with a full storage does not come back', async () => {
  // Here no key is exempt, so neither the record nor the deletion can rely on `localStorage`. The
  // sync before the deletion puts a row on the server, which the second sync has to remove.
  fillStorage();
  await addImage('red');
  await syncCanvasNow();
  deleteCurrentImage(store);
  await syncCanvasNow();
  expect(await serverRows()).toEqual([]);
  expect(await nextVisit()).toEqual([]);
});

test('images on the device show while the download of another hangs', async () => {
  await addImage('red');
  await addImage('blue');
  await syncCanvasNow();
  const [red, blue] = currentCanvasRecords().read();
  // Red loses both its canvas blob and its cached vault image, so it needs the held download. Blue
  // is still complete on the device.
  await Promise.all([canvasBlobs.remove(red!.id), removeCachedVaultImage(red!.imageAssetId!)]);
  await world.addFault({ path: '/storage/', held: true });
  reload();
  const restored = restoreCanvas(store, new AbortController().signal);
  const shownIds = () => store.getState().images.map(({ id }) => id);
  await expect.poll(shownIds).toEqual([blue!.id]);
  await world.letGo();
  await restored;
  // Late images are appended, hence blue before red, although red was added first.
  expect(shownIds()).toEqual([blue!.id, red!.id]);
});

test('a canvas does not count as empty before the images that only the server has are shown', async () => {
  await addImage('red');
  await syncCanvasNow();
  localStorage.removeItem(`memo_canvas_images_${getAuthUid()}`);
  reload();
  const shownCounts: number[] = [];
  // Notes the number of images at each state change after the canvas counts as restored. The
  // result `[1]` means that the image was there before the flag, and that no change followed.
  store.subscribe(({ isCanvasRestored, images }) => {
    if (isCanvasRestored) shownCounts.push(images.length);
  });
  await restoreCanvas(store, new AbortController().signal);
  expect(shownCounts).toEqual([1]);
});

test('the canvas is read again after a failure, once the device is online', async () => {
  await addImage('red');
  await syncCanvasNow();
  localStorage.removeItem(`memo_canvas_images_${getAuthUid()}`);
  reload();
  // Just the first read fails. The restore still ends normally, with an empty canvas, and the
  // event makes it read again because the server has not been read yet.
  await world.addFault({ method: 'GET', path: ROWS, status: 500, times: 1 });
  const visit = new AbortController();
  await restoreCanvas(store, visit.signal);
  expect(store.getState().images).toEqual([]);
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => store.getState().images).toHaveLength(1);
  // Ends the wake listener of this visit, which would otherwise react to the events of later
  // tests.
  visit.abort();
});

test('a canvas that the server has called empty does not wait for it at the next visit', async () => {
  // This first visit lets the server answer that there are no images.
  await nextVisit();
  await world.addFault({ path: ROWS, held: true });
  // With `setTimeout` faked, the limit of 8000 ms can't run out. The flag can therefore turn true
  // only if the restore does not wait for the held read.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const restored = restoreCanvas(store, new AbortController().signal);
  await expect.poll(() => store.getState().isCanvasRestored).toBe(true);
  await world.letGo();
  await restored;
});

test('a group needs its uploads, replaces its namesake, and is shown without touching the stored canvas', async () => {
  // In a query string that is not escaped, this name would end at `&` and add a filter of its own.
  // It has to be treated as plain text.
  const name = 'a&user_id=neq.0';
  // The rows are refused, so the images have no asset ids that the group could refer to.
  await world.addFault({ method: 'POST', path: ROWS, status: 500 });
  await addImage('red');
  await addImage('blue', null);
  await expect(saveCanvasAsGroup(store, name, [0, 1])).rejects.toThrow(AssetPendingError);

  await world.clearFaults();
  // The group itself is created, then its items fail. The half-made group must be gone afterwards,
  // or the list would show it without images.
  await world.addFault({ method: 'POST', path: '/rest/v1/vault_image_group_items', status: 500, times: 1 });
  await expect(saveCanvasAsGroup(store, name, [0, 1])).rejects.toThrow('pg_insert_500');
  expect(await listImageGroups()).toEqual([]);

  // Both tables store their rows but lose the answer once. The save must cope with that and leave
  // one group with two items, not a second copy.
  for (const table of ['vault_image_groups', 'vault_image_group_items']) {
    await world.addFault({ method: 'POST', path: `/rest/v1/${table}`, cut: 'answer', times: 1 });
  }
  await saveCanvasAsGroup(store, name, [0, 1]);
  expect(await listImageGroups()).toMatchObject([{ items: [{}, {}] }]);
  // The value 42 marks the second save. The spaces around the name are cut, so this group with one
  // image replaces the one with two.
  store.setState({ densityFalloff: 42 });
  await saveCanvasAsGroup(store, ` ${name} `, [0]);
  const groups = await listImageGroups();
  expect(groups).toMatchObject([{ name, items: [{ cropPoints: LASSO }] }]);

  // Set back to 0, so that the 42 below can come from the group alone.
  store.setState({ densityFalloff: 0 });
  await showGroup(store, groups[0]!);
  expect(store.getState()).toMatchObject({
    currentIndex: 0,
    densityFalloff: 42,
    images: [{ cropPoints: LASSO }],
  });
  // The shown copy has a random id of its own, so its deletion matches no record and both stored
  // images return.
  deleteCurrentImage(store);
  expect(await nextVisit()).toHaveLength(2);
});

test('templates are laid over the base look, and follow the account to another device', async () => {
  const serverTemplates = () => restSelect('vault_particle_presets');
  await addImage('red');
  changeLook(store, { exposure: 2 });
  // The exposure of 2 does not carry over: the template names density alone, and the rest comes
  // from the base look, which gives the exposure of 1 expected below.
  applyParticleTemplate(store, { name: 'dense', params: { density: 600 } });
  saveParticleTemplate(store, 'a&b');
  await expect.poll(serverTemplates).toHaveLength(1);

  // One entry is an outdated namesake of the server's template, the other is unknown to the
  // server. The pull must take the server's values for the first and keep the second.
  const local = [
    { name: 'a&b', params: {} },
    { name: 'only here', params: {} },
  ];
  localStorage.setItem('particle_custom_templates', JSON.stringify(local));
  await pullTemplates(store);
  expect(store.getState().templates).toMatchObject([
    { name: 'a&b', params: { density: 600, exposure: 1 } },
    local[1],
  ]);

  deleteParticleTemplate(store, 'a&b');
  expect(store.getState()).toMatchObject({ activeTemplate: null, templates: [local[1]] });
  await expect.poll(serverTemplates).toEqual([]);
});

test('templates that were changed or deleted without a connection stay so', async () => {
  // Sorted by name and cut down to name and exposure, so the rows compare as plain pairs.
  const looks = async () =>
    (await restSelect<{ name: string; params: object }>('vault_particle_presets', { order: 'name.asc' })).map(
      ({ name, params }) => [name, (params as { exposure: number }).exposure],
    );
  await addImage('red');
  for (const name of ['changed', 'deleted']) saveParticleTemplate(store, name);
  await expect.poll(looks).toHaveLength(2);

  // Reads still work, so the pull after the reload gets the server's old values. The device's
  // unsent change and deletion must win over them.
  await world.addFault({ path: '/rest/v1/vault_particle_presets', method: 'PATCH', status: 503 });
  await world.addFault({ path: '/rest/v1/vault_particle_presets', method: 'DELETE', status: 503 });
  changeLook(store, { exposure: 1.5 });
  saveParticleTemplate(store, 'changed');
  deleteParticleTemplate(store, 'deleted');
  reload();
  await pullTemplates(store);
  expect(store.getState().templates).toMatchObject([{ name: 'changed', params: { exposure: 1.5 } }]);
  await backOnline();
  await expect.poll(looks).toEqual([['changed', 1.5]]);
});

test('a recording is kept while its upload hangs', async () => {
  await addImage('red');
  await world.addFault({ path: '/storage/v1/object/vault-audios', held: true });
  // Not awaited, because the held upload would stop the test here. The entry must be stored as
  // pending before the sound is sent.
  void saveMemo(store, { mode: 'voice', recording: RECORDING }, '海', () => {});
  await expect.poll(loadDiaryEntries).toMatchObject([{ title: '海', kind: 'voice', pendingSync: true }]);
  await world.letGo();
  await expect
    .poll(loadDiaryEntries)
    .toMatchObject([{ pendingSync: false, audioAssetId: expect.any(String) }]);
});

test('a memo whose upload is still running at sign-out never reaches the next account', async () => {
  await world.addFault({ path: '/rest/v1/vault_text_notes', held: true });
  const saving = saveMemo(store, { mode: 'diary', text: '秘密' }, '', () => {});
  // Makes sure that the request is on its way before the account changes; otherwise the test could
  // pass without any overlap.
  await untilCalled('/rest/v1/vault_text_notes');
  const mine = await loadDiaryEntries();
  reload();
  await signInAsNewAccount();
  // The old account's save goes on while the new one is signed in. It must neither write a vault
  // item here nor mark the memo as sent, which the comparison with `mine` shows later.
  await world.letGo();
  await saving;
  expect(await restSelect('creative_vault_items')).toEqual([]);
  await signInAs(me);
  expect(await loadDiaryEntries()).toEqual(mine);
  expect(mine).toMatchObject([{ text: '秘密', pendingSync: true }]);
});

test('a memo that is deleted during its upload does not stay on the server', async () => {
  await world.addFault({ path: '/rest/v1/vault_text_notes', held: true });
  const saving = saveMemo(store, { mode: 'diary', text: '风' }, '', () => {});
  await untilCalled('/rest/v1/vault_text_notes');
  const [memo] = await loadDiaryEntries();
  expect(await deleteDiaryEntry(memo!.id)).toEqual([]);
  // The event starts a retry while the upload is still held, so the deletion and the upload
  // overlap. Whichever ends last, the vault must have no item.
  window.dispatchEvent(new Event('online'));
  await world.letGo();
  await saving;
  await expect.poll(() => getVaultItem(memo!.id)).toBeNull();
});

test.each([
  { connection: 'without a connection', isOnline: false },
  { connection: 'on a line that gives no answers', isOnline: true },
])('$connection, a diary is soon said to be kept on the device', async ({ isOnline }) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
  // The request gets no answer in either case, so `saveMemo` has to return by itself. In the
  // second case the browser claims to be online, and `navigator.onLine` can't be the reason.
  await world.addFault({ path: '/rest/v1/vault_text_notes', held: true });
  const announce = vi.fn();
  await saveMemo(store, { mode: 'diary', text: '风' }, '', announce);
  vi.restoreAllMocks();
  expect(announce).toHaveBeenCalledExactlyOnceWith('已保存到本地，稍后自动上传');
  await world.letGo();
});

test('the drafts of memos that a full storage refuses stay until the upload, but are not offered again', async () => {
  // Both drafts are written before the storage is filled, as they could not be stored later.
  writeDiaryText(store, '风很大');
  await keepRecording(RECORDING);
  fillStorage();
  await world.addFault({ path: '/api/creative-vault/memo/', cut: true });
  const announce = vi.fn();
  await saveMemo(store, { mode: 'diary', text: '风很大' }, '', announce);
  expect(announce).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/^存储空间已满/));
  await saveMemo(store, { mode: 'voice', recording: RECORDING }, '', announce);
  const drafts = async () => [
    localStorage.getItem(`memo_diary_draft_${getAuthUid()}`),
    (await getVoiceBlob(`draft_${getAuthUid()}`))?.blob,
  ];
  // The text is stored as JSON, hence the inner quotes. The drafts are the only lasting copies
  // while the memos are refused, yet a new editor must not offer them, or the user could save the
  // same memo twice.
  expect(await drafts()).toEqual(['"风很大"', RECORDING.blob]);
  expect([createEditorStore().getState().diaryText, await readKeptRecording()]).toEqual(['', null]);
  await backOnline();
  await expect.poll(drafts).toEqual([null, undefined]);
});

test('memos that were written without a connection are sent later, with their picture if they have one', async () => {
  await world.addFault({ path: '/api/creative-vault/memo/', cut: true });
  await saveMemo(store, { mode: 'diary', text: '没有图' }, '', () => {});
  await addImage('red');
  await saveMemo(store, { mode: 'diary', text: '风很大' }, '', () => {});
  // The canvas image goes and the text changes before anything is sent, and the reload clears the
  // memory. The memo must therefore carry its own picture data and the newest text.
  deleteCurrentImage(store);
  // The newest entry comes first, so the memo with the image precedes the one without.
  const [withImage, without] = await loadDiaryEntries();
  updateDiaryEntryText(withImage!.id, '风停了');
  reload();

  await world.clearFaults();
  await syncDiaryFromCloud(true);
  window.dispatchEvent(new Event('online'));
  await expect.poll(loadDiaryEntries).toMatchObject([{ pendingSync: false }, { pendingSync: false }]);
  expect(await getVaultItem(without!.id)).toMatchObject({ body: '没有图' });
  expect(await getVaultItem(withImage!.id)).toMatchObject({
    body: '风停了',
    metadata: { image_asset_id: expect.any(String), crop_snapshot: { points: LASSO } },
  });
});

test('memos that the vault refuses stay on the device with their text and sound', async () => {
  const announce = vi.fn();
  await addImage('red');
  // A 409 is an answer, unlike the cut connections above, and must not cost the user the memo
  // either. The title of two spaces also shows that a blank one is replaced.
  await world.addFault({ method: 'PUT', path: '/api/creative-vault/memo/', status: 409 });
  await saveMemo(store, { mode: 'diary', text: '风很大' }, '  ', announce);
  await saveMemo(store, { mode: 'voice', recording: RECORDING }, '海', announce);

  const [voice, diary] = await loadDiaryEntries();
  expect(diary).toMatchObject({ title: '无题', text: '风很大', pendingSync: true });
  expect(voice).toMatchObject({ title: '海', kind: 'voice', pendingSync: true });
  expect(await (await getVoiceBlob(voice!.storageKey!))?.blob.text()).toBe('sound');
  // On a busy machine, the first text is announced before the refusal.
  expect(announce.mock.calls).toEqual([
    [expect.stringMatching(/^已保存到本地/)],
    ['已保存到本地（云端同步失败）'],
  ]);
});

test('a refused crop makes a diary memo fail, while a voice memo continues with its snapshot', async () => {
  // The image itself is accepted and just its crop fails. The voice memo is sent with a null crop
  // id, and its snapshot keeps the lasso and the image size, so the crop is not lost.
  await world.addFault({ method: 'POST', path: '/rest/v1/vault_image_crops', status: 500 });
  await addImage('red');
  await saveMemo(store, { mode: 'diary', text: '风很大' }, '', () => {});
  await saveMemo(store, { mode: 'voice', recording: RECORDING }, '', () => {});

  const [voice, diary] = await loadDiaryEntries();
  expect([voice!.pendingSync, diary!.pendingSync]).toEqual([false, true]);
  expect((await getVaultItem(voice!.id))?.metadata).toMatchObject({
    audio_asset_id: voice!.audioAssetId,
    image_crop_id: null,
    crop_snapshot: { points: LASSO, imgW: 8, imgH: 8 },
    bitrate: 24_000,
  });
});

test('the image that was chosen last is cropped, even if a larger one before it loads later', async () => {
  const fileOf = async (width: number) =>
    new File([await (await fetch(solidImage('red', width))).blob()], 'a.png', { type: 'image/png' });
  const [large, small] = [await fileOf(4000), await fileOf(8)];
  // The large image starts first and takes longer to load. When it is done, it must neither
  // replace the small one nor bring back the progress text.
  await Promise.all([openCropEditor(store, large), openCropEditor(store, small)]);
  expect(store.getState()).toMatchObject({ pendingUpload: { width: 8 }, progressText: '' });
});
