import { singleFlight } from '@/lib/async/singleFlight';
import { userSaver } from '@/lib/state/userSaver';
import { userSignal } from '@/lib/state/userStore';
import { keyedStore } from '@/lib/storage/keyedStore';
import { asRecord, asText } from '@/lib/values';
import { accountScopeId, getAuthUid } from '@/platform/storedSession';
import { renewAccessToken } from '@/services/api/accessTokens';
import { failureOf, isRefusal, NotSentError, NotSignedInError } from '@/services/api/failures';
import { ApiError, errorStatus } from '@/services/api/replies';
import type { CreativeVaultItem } from '@/services/vault/model/vaultItem';
import { saveVaultTextNote } from '@/services/vault/textNotes';
import { getVaultItem, putVaultMemo } from '@/services/vault/vaultItems';
import { deleteMemoFromServer } from './deleteFromServer';
import { getCoversMap } from './diaryCovers';
import { currentDiaryList } from './diaryList';
import {
  addServerText,
  getDiaryEntriesRaw,
  patchDiaryEntry,
  setDiaryPendingSync,
  takeServerText,
  updateDiaryEntryText,
} from './diaryStore';
import { type MemoIds, type MemoUpload, saveDiaryMemoToCloud, saveVoiceMemoToCloud } from './memoUpload';
import { type StoredDiaryEntry, VOICE_BITRATE } from './model/diaryEntry';
import { sendEach } from './sendEach';
import { getVoiceBlob } from './voiceCache';

/*
 * Sends new memos, edited texts and deletions that the server lacks. The diary list marks them. This module keeps the
 * other data that the upload of a new memo needs, until it has arrived.
 */

const DELAY_MS = 5000;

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

async function uploadOf({ id, title = '', createdAt }: StoredDiaryEntry): Promise<MemoUpload> {
  const known =
    inMemory.get(id) ??
    (await stored.get(id).catch((error) => {
      throw new NotSentError(String(error));
    }));
  if (known) return { ...known, title, createdAt };
  // A memo of an old version, which stored only the cover of its picture.
  const coverDataUrl = (await getCoversMap([id])).get(id) ?? '';
  return { id, title, createdAt, image: null, globalParams: null, coverDataUrl };
}

async function upload(entry: StoredDiaryEntry, memo: MemoUpload, signal: AbortSignal): Promise<MemoIds> {
  if (entry.kind !== 'voice') return saveDiaryMemoToCloud(memo, entry.text ?? '', signal);
  const { audioAssetId: assetId, mimeType = '', durationMs = 0 } = entry;
  const recording = assetId
    ? { assetId, mimeType, durationMs }
    : await getVoiceBlob(entry.storageKey ?? entry.id);
  if (!recording) throw new Error('recording_unavailable');
  return saveVoiceMemoToCloud(memo, { ...recording, bitrate: VOICE_BITRATE }, signal);
}

const running = new Map<string, Promise<MemoIds>>();

/** Sends the memo with its current text. */
const sendMemo = (entry: StoredDiaryEntry): Promise<MemoIds> =>
  singleFlight(running, entry.id, async () => {
    const { id } = entry;
    const signal = userSignal();
    const memo = await uploadOf(entry);
    addServerText(id, entry.text ?? '');
    const ids = await upload(entry, memo, signal).catch(async (error) => {
      await keepMemoUpload(memo);
      throw error;
    });
    signal.throwIfAborted();
    setDiaryPendingSync(id, false, ids.audioAssetId);
    await forgetUnsentMemo(id);
    return ids;
  });

/** Null if the memo was deleted on another device. Without a valid token, the backend answers with nothing, too. */
async function readItem(id: string): Promise<CreativeVaultItem | null> {
  const authUid = getAuthUid();
  const item = await getVaultItem(id);
  if (item) return item;
  if (!(await renewAccessToken(authUid))) throw new NotSignedInError();
  return getVaultItem(id);
}

/**
 * Replaces `replacedText`. Resolves to the text that the server then has: another one if it was edited meanwhile, and null
 * if the memo was deleted.
 */
async function replaceText(
  item: CreativeVaultItem,
  text: string,
  replacedText: string,
): Promise<string | null> {
  // The server's copy is replaced as a whole, so everything but the text is sent back as it was read.
  const metadata = { ...item.metadata };
  if (metadata.text_note_id) metadata.text_note_id = (await saveVaultTextNote(text)).id;
  try {
    await putVaultMemo(item.id, {
      module: item.module === 'voice' ? 'voice' : 'diary',
      title: item.title,
      body: text,
      image_url: null,
      metadata,
      replaced_text: replacedText,
    });
    return text;
  } catch (error) {
    if (errorStatus(error) === 404) return null;
    if (error instanceof ApiError && failureOf(error).code === 'TEXT_CHANGED') {
      return asText(asRecord(error.body.detail).text);
    }
    throw error;
  }
}

async function joinAndSend(id: string): Promise<void> {
  const signal = userSignal();
  const item = await readItem(id);
  signal.throwIfAborted();
  let stored = item && (item.body ?? '');
  while (item && stored !== null) {
    const entry = takeServerText(id, stored, item.created_at === item.updated_at);
    if (!entry?.textUnsent) return;
    const { text = '' } = entry;
    addServerText(id, text);
    stored = await replaceText(item, text, stored);
    signal.throwIfAborted();
  }
  patchDiaryEntry(id, { isDeletedElsewhere: true });
}

const sendingTexts = new Map<string, Promise<void>>();
const sendText = (id: string): Promise<void> => singleFlight(sendingTexts, id, () => joinAndSend(id));

async function sendEntry(id: string): Promise<void> {
  const waiting = findEntry(id);
  if (waiting?.pendingSync) await sendMemo(waiting);
  // The text may have been edited during the upload.
  const uploaded = findEntry(id);
  if (uploaded?.textUnsent) await sendText(id);
}

async function sendDeletion(id: string): Promise<void> {
  const list = currentDiaryList();
  const signal = userSignal();
  // An upload that is still running would bring the memo back.
  await running.get(id)?.catch(() => {});
  signal.throwIfAborted();
  await deleteMemoFromServer(id);
  signal.throwIfAborted();
  list.confirmDeletion(id);
  await forgetUnsentMemo(id);
}

const saverOf = userSaver(
  () => {
    const authUid = getAuthUid();
    const changed = getDiaryEntriesRaw().filter(
      ({ pendingSync, textUnsent, isDeletedElsewhere }) => pendingSync || (textUnsent && !isDeletedElsewhere),
    );
    const changes = [
      ...changed.map(({ id }) => ({ id, send: sendEntry })),
      ...currentDiaryList()
        .unsentDeletions()
        .map((id) => ({ id, send: sendDeletion })),
    ];
    return sendEach(changes, async ({ id, send }) => {
      if (getAuthUid() === authUid) await send(id);
    });
  },
  DELAY_MS,
  {
    isFinal: isRefusal,
    onError: (error) => console.warn('[memo-upload] changes could not be sent yet:', error),
  },
);

/** Sends all changes that the server lacks. */
export const sendUnsentMemos = (): void => saverOf(accountScopeId()).schedule();

/** Changes the text on the device at once, and then on the server. */
export function editMemoText(id: string, text: string): void {
  updateDiaryEntryText(id, text);
  sendUnsentMemos();
}

/** Sends a memo whose entry is stored already. Rejects when that fails; it is then repeated. */
export async function sendNewMemo(id: string): Promise<MemoIds> {
  const entry = findEntry(id);
  if (!entry) throw new Error('memo_entry_missing');
  return sendMemo(entry).catch((error) => {
    sendUnsentMemos();
    throw error;
  });
}
