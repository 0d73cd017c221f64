import type { CreativeVaultItem, MemoItemMetadata } from '@/services/vault/model/vaultItem';
import type { DiaryEntry } from './diaryEntry';

/** The light columns of a memo row; its metadata is heavy and read only when needed. */
export type MemoRow = Pick<CreativeVaultItem, 'id' | 'module' | 'title' | 'body' | 'created_at'>;

export function entryFromRow(row: MemoRow, metadata: MemoItemMetadata = {}): DiaryEntry {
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
  };
}

/** An uploaded voice memo that doesn't know where its recording lies. */
export const needsAudioBackfill = (entry: DiaryEntry): boolean =>
  entry.kind === 'voice' && !entry.audioAssetId && !entry.audioUrl && !entry.pendingSync;

/** Null when the server knows no recording either. */
function withAudioOf(remote: DiaryEntry, local: DiaryEntry): DiaryEntry | null {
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

/** The entries to write: new ones, and local voice memos with their recording filled in. */
export function pulledChanges(
  remoteEntries: readonly DiaryEntry[],
  localEntries: readonly DiaryEntry[],
  tombstones: ReadonlySet<string>,
): DiaryEntry[] {
  const localById = new Map(localEntries.map((entry) => [entry.id, entry]));
  return remoteEntries.flatMap((remote) => {
    const local = localById.get(remote.id);
    if (!local) return tombstones.has(remote.id) ? [] : remote;
    return (needsAudioBackfill(local) && withAudioOf(remote, local)) || [];
  });
}
