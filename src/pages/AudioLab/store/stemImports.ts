/*
 * Saves the stems of a separation to the vault and records which of them are there. The functions
 * that send requests need only a hash or a job, so separations running in the background use them
 * without a session. Those that take a session add its state, in which the file's URL identifies a
 * stem. An automatic import first lists what is already saved, then requests the remaining files
 * in turn and finally reloads the music list.
 */
import { randomUuid } from '@/lib/crypto/randomUuid';
import { asList, asRecord, asText, type JsonRecord } from '@/lib/values';
import { repeatIfCut } from '@/services/api/failures';
import { audioLabJson } from '@/services/music/audioLab';
import type { SeparationFile } from '@/services/music/model/separation';
import type { SeparationQuery } from '@/services/music/separation';
import { loadMusicList } from './catalog';
import { failureText, type LabSession, labText, saveFailureText } from './session';

/** Used as the item id if an import's reply has none. */
export const UNNAMED_ITEM = 'saved';

interface ImportedStem {
  fileUrl: string;
  itemId: string;
  audioUrl: string;
}

/**
 * The two writes differ in reach: the item id goes through `commit`, which may update a later
 * visit or the stored record, while the audio URL goes only to this session.
 */
function keepImport({ set, commit }: LabSession, hash: string, { fileUrl, itemId, audioUrl }: ImportedStem) {
  commit(({ mvsepHash, importedItems }) =>
    mvsepHash === hash ? { importedItems: { ...importedItems, [fileUrl]: itemId } } : null,
  );
  // An empty URL leaves the one already known in place.
  if (audioUrl) set(({ stemUrls }) => ({ stemUrls: { ...stemUrls, [fileUrl]: audioUrl } }));
}

/** The job's stems that are already in the vault. */
export async function listStemImports(hash: string): Promise<ImportedStem[]> {
  const { items } = await audioLabJson(`mvsep/imports/${encodeURIComponent(hash)}`);
  // Entries that lack the source URL or the item id are dropped, so their stems don't count as
  // saved.
  return asList(items)
    .map(asRecord)
    .filter(({ source_url, item_id }) => source_url && item_id)
    .map(({ source_url, item_id, audio_url }) => ({
      fileUrl: String(source_url),
      itemId: String(item_id),
      audioUrl: asText(audio_url),
    }));
}

/** Updates which stems of the job are saved, and their current URLs. */
export async function restoreStemImports(session: LabSession, { showError }: { showError: boolean }) {
  const isCurrent = session.sourceRound.watch();
  const hash = session.get().mvsepHash;
  if (!hash) return;
  try {
    const stems = await listStemImports(hash);
    if (isCurrent()) for (const stem of stems) keepImport(session, hash, stem);
  } catch (error) {
    // The automatic import passes false: if the listing fails, it goes on with the marks it has.
    if (showError && isCurrent())
      session.set({ error: failureText(error, 'err_mvsep_results_restore_failed') });
  }
}

export interface SeparationJob extends SeparationQuery {
  sourceTitle: string;
}

export function requestStemImport(
  { hash, modelKey, sourceTitle }: SeparationJob,
  { url, stem }: SeparationFile,
): Promise<JsonRecord> {
  // Built outside the callback, so a repeated request carries the same `client_request_id`; a new
  // call gets a new one. The title joins song and stem, as in "Song-vocals".
  const json = {
    source_url: url,
    title: `${sourceTitle || labText('title_audio_fallback')}-${stem}`,
    stem,
    mvsep_hash: hash,
    model_key: modelKey,
    client_request_id: randomUuid(),
  };
  return repeatIfCut(() => audioLabJson('mvsep/import', { json }));
}

async function importSeparationStem(session: LabSession, file: SeparationFile): Promise<boolean> {
  const { url } = file;
  const isCurrent = session.sourceRound.watch();
  // Read before the request, so the reply is filed under the hash it was made for.
  const { mvsepHash, mvsepModelKey, mvsepSourceTitle } = session.get();
  const job = { hash: mvsepHash, modelKey: mvsepModelKey, sourceTitle: mvsepSourceTitle };
  const mark = (state: 'saving' | 'failed') =>
    session.set(({ stemStates }) => ({ stemStates: { ...stemStates, [url]: state } }));

  mark('saving');
  try {
    const reply = await requestStemImport(job, file);
    // False here means only that the song has changed; the server may well have saved the stem.
    if (!isCurrent()) return false;
    const audioUrl = asText(reply.audio_url) || asText(asRecord(reply.metadata).audio_url);
    // The fallback keeps the id from being empty, which `autoImportStems` would take for a stem
    // not yet saved.
    keepImport(session, mvsepHash, { fileUrl: url, itemId: String(reply.item_id || UNNAMED_ITEM), audioUrl });
    return true;
  } catch (error) {
    if (!isCurrent()) return false;
    mark('failed');
    session.set({ error: saveFailureText(error, 'err_mvsep_import_failed') });
    return false;
  }
}

/** Saves the stems that aren't in the vault yet, one after another. */
export async function autoImportStems(session: LabSession): Promise<void> {
  const isCurrent = session.sourceRound.watch();
  const files = session.get().mvsepFiles;
  if (files.length === 0) return;
  // Awaited before the loop, because its marks are what prevents a second import of stems saved
  // earlier.
  await restoreStemImports(session, { showError: false });
  let hasImported = false;
  for (const file of files) {
    // Checked again for each file, since the song may change or the visit close during an import.
    if (!isCurrent() || !session.isOpen()) return;
    if (!file.url || session.get().importedItems[file.url]) continue;
    if (await importSeparationStem(session, file)) hasImported = true;
  }
  // One reload covers all the stems of this run.
  if (hasImported && session.isOpen()) await loadMusicList(session);
}

/**
 * Sends the request without looking at `importedItems`, unlike the automatic import.
 */
export async function retryStemImport(session: LabSession, file: SeparationFile): Promise<void> {
  session.set({ error: '' });
  if ((await importSeparationStem(session, file)) && session.isOpen()) await loadMusicList(session);
}
