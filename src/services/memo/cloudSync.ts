import { singleFlight } from '@/lib/async/singleFlight';
import { getAuthUid } from '@/platform/storedSession';
import { currentDiaryList } from './diaryList';
import {
  completeDiaryEntries,
  getDiaryEntriesRaw,
  getDiaryTombstones,
  retainDiaryEntries,
  upsertDiaryEntries,
} from './diaryStore';
import { fetchMetadataForIds, listMemoRows } from './memoRows';
import type { StoredDiaryEntry } from './model/diaryEntry';
import { backfill, entryFromRow, type MemoRow, needsBackfill, withPulledTexts } from './model/syncRules';
import { sendUnsentMemos } from './unsentMemos';

const THROTTLE_MS = 60_000;
/** How many memos are stored and shown at once. */
const GROUP_SIZE = 10;

/** When the last completed sync of each account began. */
const lastSyncAt = new Map<string | null, number>();

type Entries = readonly StoredDiaryEntry[];

function takeTexts(rows: readonly MemoRow[], snapshot: Entries): void {
  const list = currentDiaryList();
  const isCompared = list.hasComparedTexts();
  const texts = new Map(rows.map(({ id, body }) => [id, body ?? '']));
  list.changeEntries((entries) => withPulledTexts(entries, { texts, snapshot, isCompared }));
  if (isCompared) return;
  list.confirmComparison();
  sendUnsentMemos();
}

/**
 * Only checks `snapshot`, taken before the list was requested, because the list lacks newer memos. A memo that was edited
 * here stays, and is marked.
 */
async function removeStaleEntries(snapshot: Entries, serverIds: ReadonlySet<string>): Promise<void> {
  const uploaded = snapshot.filter(({ pendingSync }) => !pendingSync);
  const missing = new Set(uploaded.map(({ id }) => id).filter((id) => !serverIds.has(id)));
  if (missing.size === 0) return;
  const pending = snapshot.length - uploaded.length;
  console.info(
    '[cloud-sync] 本地有',
    missing.size,
    '条云端已不存在，执行反向清理（保留',
    pending,
    '条 pending）',
  );
  const isKept = ({ id, textUnsent, editBase }: StoredDiaryEntry) =>
    !missing.has(id) || textUnsent || editBase !== undefined;
  const entries = currentDiaryList().changeEntries((all) =>
    all.map((entry) => (missing.has(entry.id) ? { ...entry, isDeletedElsewhere: true } : entry)),
  );
  await retainDiaryEntries(new Set(entries.filter(isKept).map(({ id }) => id)));
}

async function addMissingEntries(rows: readonly MemoRow[]): Promise<void> {
  const known = new Set(getDiaryEntriesRaw().map(({ id }) => id));
  const tombstones = getDiaryTombstones();
  const missing = rows.filter(({ id }) => !known.has(id) && !tombstones.has(id));
  console.info('[cloud-sync] 本地缺失=', missing.length, '条（已排除墓碑', tombstones.size, '条）');
  if (missing.length > 0) await upsertDiaryEntries(missing.map(entryFromRow));
}

const backfills = new Map<string, Promise<void>>();

/** Adds covers and recordings, group by group. What can't be read is left to the next sync. */
const fillEntries = (authUid: string | null): Promise<void> =>
  singleFlight(backfills, authUid ?? '', async () => {
    const tried = new Set<string>();
    for (;;) {
      const incomplete = getDiaryEntriesRaw().filter((entry) => needsBackfill(entry) && !tried.has(entry.id));
      if (incomplete.length === 0) return;
      const group = incomplete.slice(0, GROUP_SIZE);
      for (const { id } of group) tried.add(id);
      const metadata = await fetchMetadataForIds(group.map(({ id }) => id));
      if (getAuthUid() !== authUid) return;
      await completeDiaryEntries(
        group.flatMap((entry) => {
          const found = metadata.get(entry.id);
          return (found && backfill(entry, found)) ?? [];
        }),
      );
    }
  });

/** Stops as soon as another account is signed in. */
async function pull(authUid: string | null): Promise<void> {
  const isSameAccount = () => getAuthUid() === authUid;
  const snapshot = getDiaryEntriesRaw();
  const rows = await listMemoRows(snapshot.length);
  if (!rows || !isSameAccount()) return;
  console.info('[cloud-sync] 云端条目=', rows.length, '本地条目=', snapshot.length);
  takeTexts(rows, snapshot);
  await removeStaleEntries(snapshot, new Set(rows.map(({ id }) => id)));
  if (isSameAccount()) await addMissingEntries(rows);
  if (isSameAccount()) await fillEntries(authUid);
}

/**
 * Merges the server's memos into the local list, and starts sending the unsent ones in the background. New memos are in
 * the list at once, while their covers follow.
 */
export async function syncDiaryFromCloud(force = false): Promise<void> {
  const authUid = getAuthUid();
  const startedAt = Date.now();
  if (!force && startedAt - (lastSyncAt.get(authUid) ?? 0) < THROTTLE_MS) return;
  sendUnsentMemos();
  await pull(authUid);
  lastSyncAt.set(authUid, startedAt);
}
