/*
 * Runs the vault's image, audio, text note and MV functions in a browser against a test world that
 * records requests and can be told to answer them wrongly. Most cases add a fault, call one
 * function, and then check its result together with the number of storage requests it caused. The
 * counts hold only because the setup forgets the requests made before the test body.
 */
import { signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { beforeEach, expect, test } from 'vitest';
import { closeLocalDatabases, deleteLocalDatabase } from '@/lib/storage/indexedDb';
import { saveVaultTextNote } from './textNotes';
import { getVaultAudioUrl, uploadVaultAudioAsset } from './vaultAudio';
import { getVaultImageUrl, removeCachedVaultImage, uploadVaultImageAsset } from './vaultImages';
import { deleteVaultMv, getMvDownload, isMvMaterialInUseError } from './vaultItems';

beforeEach(async () => {
  // Faults go first so that none left from an earlier test can hit the sign-in; the calls are
  // forgotten last so that the sign-in isn't counted.
  await world.clearFaults();
  await signInAsNewAccount();
  await world.forgetCalls();
});

const uploadImage = (bytes: string, sourceHash?: string) =>
  uploadVaultImageAsset({ blob: new Blob([bytes]), width: 4, height: 3, mimeType: 'image/webp', sourceHash });
const uploadAudio = (mimeType: string) =>
  uploadVaultAudioAsset({ blob: new Blob(['la']), mimeType, durationMs: 9 });
const bytesAt = async (url: string) => (await fetch(url)).text();
/**
 * Row requests go to /rest/v1 and are left out, so the counts concern stored objects.
 */
const storageCalls = async (method: string) =>
  (await world.calls()).filter(
    (call) => call.method === method && call.path.startsWith('/storage/v1/object/'),
  );

test('racing saves of the same content give one row and one upload', async () => {
  const [first, second] = await Promise.all([uploadImage('same'), uploadImage('same')]);
  expect(second).toEqual(first);
  expect(await storageCalls('POST')).toHaveLength(1);
  const notes = await Promise.all([saveVaultTextNote('🌊'), saveVaultTextNote('🌊')]);
  // The wave emoji is one character but two UTF-16 code units, hence 2.
  expect(notes[1]).toMatchObject({ id: notes[0].id, char_count: 2 });
});

test('an upload that loses against the unique key removes its object and takes the winner', async () => {
  const winner = await uploadImage('one compression', 'source');
  // One lookup by source hash is answered with no rows, so the second upload goes on as if the
  // image were new. Its bytes differ, so its content hash can't lead to the first row either. The
  // fault is then used up, and a later lookup can see the winner.
  await world.addFault({
    path: '/rest/v1/vault_image_assets*source_content_hash*',
    status: 200,
    body: [],
    times: 1,
  });
  expect(await uploadImage('another compression', 'source')).toEqual(winner);
  expect(await storageCalls('DELETE')).toHaveLength(1);
});

test('a refused insert fails the upload and leaves no object', async () => {
  await world.addFault({ method: 'POST', path: '/rest/v1/vault_image_assets', status: 500 });
  await expect(uploadImage('bytes')).rejects.toThrow('pg_insert_500');
  // The object was already stored when the insert was refused, so one DELETE has to take it away.
  expect(await storageCalls('DELETE')).toHaveLength(1);
});

test('an insert whose answer is lost keeps its object, and the image is downloaded once', async () => {
  await world.addFault({ method: 'POST', path: '/rest/v1/vault_image_assets', cut: 'answer' });
  const { id } = await uploadImage('bytes');
  // Without the cached copy the first read has to download; the second must then manage without
  // another GET.
  await removeCachedVaultImage(id);
  expect(await bytesAt(await getVaultImageUrl(id))).toBe('bytes');
  expect(await bytesAt(await getVaultImageUrl(id))).toBe('bytes');
  expect(await storageCalls('GET')).toHaveLength(1);
});

// The type is compared in lower case and without codecs, the extension by how the given text
// starts. An unlisted type such as audio/wav falls back to webm for both.
test.each([
  ['audio/webm;codecs=opus', 'audio/webm', 'webm'],
  ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4', 'm4a'],
  ['Audio/MP4', 'audio/mp4', 'webm'],
  ['audio/wav', 'audio/webm', 'webm'],
])('a recording of %s is stored as %s, .%s', async (given, type, extension) => {
  const asset = await uploadAudio(given);
  expect([asset.mime_type, asset.storage_key.split('.')[1]]).toEqual([type, extension]);
});

test('a recording is fetched again after a refused token', async () => {
  const { id } = await uploadAudio('audio/ogg');
  // An open connection would block the deletion, and a cached recording would be served without
  // meeting the 401.
  await closeLocalDatabases();
  await deleteLocalDatabase('vesaro-vault-audio-cache');
  await world.addFault({ path: '/rest/v1/vault_audio_assets', status: 401, times: 1 });
  expect(await bytesAt(await getVaultAudioUrl(id))).toBe('la');
});

test('nothing is stored while signed out', async () => {
  await signOutOfPage();
  await expect(saveVaultTextNote('x')).rejects.toThrow('unauthenticated');
});

// A 409 counts as in use unless it carries another code, and a 200 with ok false still fails.
// Without a text in the reply, the message is built from the status.
test.each([
  [409, { detail: { code: 'MV_MATERIAL_IN_USE', message: '使用中' } }, '使用中', true],
  [409, {}, 'creative_vault_409', true],
  [409, { detail: '已发布', code: 'PUBLISHED' }, '已发布', false],
  [200, { ok: false }, 'creative_vault_200', false],
])('the reply %i %j fails with "%s"; in use: %s', async (status, body, message, isInUse) => {
  await world.addFault({ path: '/api/creative-vault/mv/', status, body });
  const error = await deleteVaultMv('mv').catch((thrown) => thrown);
  expect([error.message, isMvMaterialInUseError(error)]).toEqual([message, isInUse]);
});

test('a download without a URL is a failure', async () => {
  await world.addFault({ path: '/api/creative-vault/mv/', status: 200, body: { ok: true } });
  await expect(getMvDownload('mv')).rejects.toThrow('creative_vault_200');
});
