import { singleFlight } from '@/lib/async/singleFlight';
import { userSaver } from '@/lib/state/userSaver';
import { userSignal } from '@/lib/state/userStore';
import { keyedStore } from '@/lib/storage/keyedStore';
import { accountScopeId, getAuthUid } from '@/platform/storedSession';
import { isRefusal, NotSentError } from '@/services/api/failures';
import { deleteVaultMemo } from '@/services/vault/vaultItems';
import { getCoversMap } from './diaryCovers';
import { getDiaryEntriesRaw, setDiaryPendingSync } from './diaryStore';
import { type MemoIds, type MemoUpload, saveDiaryMemoToCloud, saveVoiceMemoToCloud } from './memoUpload';
import { type StoredDiaryEntry, VOICE_BITRATE } from './model/diaryEntry';
import { sendEach } from './sendEach';
import { getVoiceBlob } from './voiceCache';

/*
 * An unsent memo is already in the diary list, marked as such. This module keeps the other data that its
 * upload needs, until it has arrived.
 */

const FIRST_RETRY_MS = 5000;

const stored = keyedStore<MemoUpload>('vesaro-unsent-memos', 'memos');
/** A fallback that lasts until the page is closed, for when the database can't be written. */
const inMemory = new Map<string, MemoUpload>();

/** Call it before the entry is stored: without it, the memo would be sent without its picture. */
export async function keepMemoUpload(upload: MemoUpload): Promise<void> {
  inMemory.set(upload.id, upload);
  await stored.put(upload).catch((error) => console.warn('[memo-upload] could not be kept:', error));
}

export async function forgetUnsentMemo(id: string): Promise<void> {
  inMemory.delete(id);
  await stored.remove(id).catch(() => {});
}

const findEntry = (id: string): StoredDiaryEntry | undefined =>
  getDiaryEntriesRaw().find((entry) => entry.id === id);

async function uploadOf({ id, title = '' }: StoredDiaryEntry): Promise<MemoUpload> {
  const known =
    inMemory.get(id) ??
    (await stored.get(id).catch((error) => {
      throw new NotSentError(String(error));
    }));
  if (known) return { ...known, title };
  // A memo of an old version, which stored only the cover of its picture.
  const coverDataUrl = (await getCoversMap([id])).get(id) ?? '';
  return { id, title, image: null, globalParams: null, coverDataUrl };
}

async function upload(entry: StoredDiaryEntry, memo: MemoUpload, signal: AbortSignal): Promise<MemoIds> {
  if (entry.kind !== 'voice') return saveDiaryMemoToCloud(memo, entry.text ?? '', signal);
  const recording = await getVoiceBlob(entry.storageKey ?? entry.id);
  if (!recording) throw new Error('recording_unavailable');
  const { blob, mimeType, durationMs } = recording;
  return saveVoiceMemoToCloud(memo, { blob, mimeType, durationMs, bitrate: VOICE_BITRATE }, signal);
}

const running = new Map<string, Promise<MemoIds>>();

/** Sends the memo with its current text. */
const sendMemo = (entry: StoredDiaryEntry): Promise<MemoIds> =>
  singleFlight(running, entry.id, async () => {
    const { id } = entry;
    const signal = userSignal();
    const memo = await uploadOf(entry);
    const ids = await upload(entry, memo, signal).catch(async (error) => {
      await keepMemoUpload(memo);
      throw error;
    });
    signal.throwIfAborted();
    // The memo was deleted during the upload, when it wasn't on the server yet.
    if (!findEntry(id)) await deleteVaultMemo(id);
    setDiaryPendingSync(id, false, ids.audioAssetId);
    await forgetUnsentMemo(id);
    return ids;
  });

const saverOf = userSaver(
  () => {
    const authUid = getAuthUid();
    const unsent = getDiaryEntriesRaw().filter(({ pendingSync }) => pendingSync);
    return sendEach(unsent, async (entry) => {
      if (getAuthUid() === authUid) await sendMemo(entry);
    });
  },
  FIRST_RETRY_MS,
  {
    isFinal: isRefusal,
    onError: (error) => console.warn('[memo-upload] memos could not be sent yet:', error),
  },
);

/** Sends all memos that are still unsent. */
export const sendUnsentMemos = (): void => saverOf(accountScopeId()).schedule();

/** Sends a memo whose entry is stored already. Rejects when that fails; it is then repeated. */
export async function sendNewMemo(id: string): Promise<MemoIds> {
  const entry = findEntry(id);
  if (!entry) throw new Error('memo_entry_missing');
  return sendMemo(entry).catch((error) => {
    sendUnsentMemos();
    throw error;
  });
}
