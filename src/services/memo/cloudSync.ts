import { getAuthUid } from '@/platform/storedSession';
import { getDiaryEntriesRaw, getDiaryTombstones, retainDiaryEntries, upsertDiaryEntries } from './diaryStore';
import { markOldEdits } from './markOldEdits';
import { fetchMetadataForIds, listMemoRows } from './memoRows';
import { type DiaryEntry, newestFirst } from './model/diaryEntry';
import { entryFromRow, needsBackfill, pulledChanges } from './model/syncRules';
import { sendUnsentMemos } from './unsentMemos';

const THROTTLE_MS = 60_000;

/** When the last completed sync of each account began. */
const lastSyncAt = new Map<string | null, number>();

const localEntries = (): DiaryEntry[] => getDiaryEntriesRaw().map((entry) => ({ ...entry, image: '' }));
const idsOf = (entries: readonly { id: string }[]): string[] => entries.map(({ id }) => id);

/** Only checks `snapshot`, taken before the list was requested, because the list lacks newer memos. */
async function removeStaleEntries(snapshot: DiaryEntry[], serverIds: Set<string>): Promise<void> {
  const uploaded = snapshot.filter(({ pendingSync }) => !pendingSync);
  const stale = new Set(idsOf(uploaded).filter((id) => !serverIds.has(id)));
  if (stale.size === 0) return;
  const pending = snapshot.length - uploaded.length;
  console.info(
    '[cloud-sync] 本地有',
    stale.size,
    '条云端已不存在，执行反向清理（保留',
    pending,
    '条 pending）',
  );
  await retainDiaryEntries(new Set(idsOf(getDiaryEntriesRaw()).filter((id) => !stale.has(id))));
}

/** The listed memos that are missing or incomplete on the device. */
function idsToFetch(serverIds: Set<string>): Set<string> {
  const local = localEntries();
  const localIds = new Set(idsOf(local));
  const tombstones = getDiaryTombstones();
  const missing = [...serverIds].filter((id) => !localIds.has(id) && !tombstones.has(id));
  const backfill = idsOf(local.filter(needsBackfill)).filter((id) => serverIds.has(id));
  console.info('[cloud-sync] 本地缺失=', missing.length, '条（已排除墓碑', tombstones.size, '条）');
  console.info('[cloud-sync] 留声音频资产待回填=', backfill.length, '条');
  return new Set([...missing, ...backfill]);
}

/** Resolves to the entries that it has written. Stops as soon as another account is signed in. */
async function pull(authUid: string | null): Promise<DiaryEntry[]> {
  const isSameAccount = () => getAuthUid() === authUid;
  const snapshot = localEntries();
  const rows = await listMemoRows(snapshot.length);
  if (!rows || !isSameAccount()) return [];
  console.info('[cloud-sync] 云端条目=', rows.length, '本地条目=', snapshot.length);

  await markOldEdits(authUid, rows).catch((error) =>
    console.warn('[cloud-sync] old edits not found:', error),
  );
  const serverIds = new Set(idsOf(rows));
  await removeStaleEntries(snapshot, serverIds);
  const wanted = idsToFetch(serverIds);
  const metadata = await fetchMetadataForIds(wanted);
  if (!isSameAccount()) return [];

  const remote = rows
    .filter(({ id }) => wanted.has(id))
    .map((row) => entryFromRow(row, metadata.get(row.id)));
  const changes = newestFirst(pulledChanges(remote, localEntries(), getDiaryTombstones()));
  if (changes.length > 0) await upsertDiaryEntries(changes);
  return changes;
}

/**
 * Merges the server's memos into the local store, and starts sending the unsent ones in the background. Resolves to all
 * local entries; only the added and completed ones include their cover.
 */
export async function syncDiaryFromCloud(force = false): Promise<DiaryEntry[]> {
  const authUid = getAuthUid();
  const startedAt = Date.now();
  if (!force && startedAt - (lastSyncAt.get(authUid) ?? 0) < THROTTLE_MS) return localEntries();

  sendUnsentMemos();
  const pulled = new Map((await pull(authUid)).map((entry) => [entry.id, entry]));
  lastSyncAt.set(authUid, startedAt);
  const entries = localEntries().map((entry) => pulled.get(entry.id) ?? entry);
  return pulled.size > 0 ? newestFirst(entries) : entries;
}
