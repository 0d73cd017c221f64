import type { CreativeVaultItem, MemoItemMetadata } from '@/services/vault/model/vaultItem';
import type { DiaryEntry } from './diaryEntry';

/** The light columns of a memo row; its metadata is heavy and read only when needed. */
export type MemoRow = Pick<CreativeVaultItem, 'id' | 'module' | 'title' | 'body' | 'created_at'>;

/** If its metadata couldn't be read, the entry is partial. */
export function entryFromRow(row: MemoRow, read?: MemoItemMetadata): DiaryEntry {
  const metadata = read ?? {};
  const isVoice = row.module === 'voice';
  return {
    id: row.id,
    createdAt: row.created_at,
    title: row.title || undefined,
    text: row.body || '',
    image: metadata.cover_image || '',
    kind: isVoice ? 'voice' : 'diary',
    audioUrl: metadata.audio_url || undefined,
    audioAssetId: metadata.audio_asset_id || undefined,
    durationMs: metadata.duration_ms || undefined,
    mimeType: metadata.mime_type || undefined,
    storageKey: isVoice ? row.id : undefined,
    isPartial: read ? undefined : true,
  };
}

/** A partial memo, or an uploaded voice memo without the id of its recording's asset. */
export const needsBackfill = (entry: DiaryEntry): boolean =>
  entry.isPartial || (entry.kind === 'voice' && !entry.audioAssetId && !entry.audioUrl && !entry.pendingSync);

/** Null when the server has nothing to add. */
function backfilled(remote: DiaryEntry, local: DiaryEntry): DiaryEntry | null {
  if (remote.isPartial) return null;
  if (local.isPartial) return { ...remote, text: local.text, textUnsent: local.textUnsent };
  if (!remote.audioAssetId && !remote.audioUrl) return null;
  return {
    ...local,
    audioAssetId: remote.audioAssetId,
    audioUrl: remote.audioUrl,
    durationMs: local.durationMs || remote.durationMs,
    mimeType: local.mimeType || remote.mimeType,
    storageKey: local.storageKey || remote.id,
  };
}

/** The entries to write: new ones, and local ones with their missing fields added. */
export function pulledChanges(
  remoteEntries: readonly DiaryEntry[],
  localEntries: readonly DiaryEntry[],
  tombstones: ReadonlySet<string>,
): DiaryEntry[] {
  const localById = new Map(localEntries.map((entry) => [entry.id, entry]));
  return remoteEntries.flatMap((remote) => {
    const local = localById.get(remote.id);
    if (!local) return tombstones.has(remote.id) ? [] : remote;
    return (needsBackfill(local) && backfilled(remote, local)) || [];
  });
}
