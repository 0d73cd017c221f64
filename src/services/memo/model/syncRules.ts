import type { CreativeVaultItem, MemoItemMetadata } from '@/services/vault/model/vaultItem';
import type { DiaryEntry, DiaryEntryPatch, StoredDiaryEntry } from './diaryEntry';

/** The light columns of a memo row; its metadata is heavy and read only when needed. */
export type MemoRow = Pick<CreativeVaultItem, 'id' | 'module' | 'title' | 'body' | 'created_at'>;

/** The entry is partial until its metadata is read. */
export function entryFromRow(row: MemoRow): DiaryEntry {
  const isVoice = row.module === 'voice';
  return {
    id: row.id,
    createdAt: row.created_at,
    title: row.title || undefined,
    text: row.body || '',
    kind: isVoice ? 'voice' : 'diary',
    storageKey: isVoice ? row.id : undefined,
    isPartial: true,
  };
}

/** A partial memo, or an uploaded voice memo without the id of its recording's asset. */
export const needsBackfill = (entry: DiaryEntry): boolean =>
  entry.isPartial || (entry.kind === 'voice' && !entry.audioAssetId && !entry.audioUrl && !entry.pendingSync);

/** What the metadata adds to the entry; null when that is nothing. */
export function backfill(entry: DiaryEntry, metadata: MemoItemMetadata): DiaryEntryPatch | null {
  const { audio_asset_id: audioAssetId, audio_url: audioUrl } = metadata;
  if (!entry.isPartial && !audioAssetId && !audioUrl) return null;
  return {
    id: entry.id,
    ...(entry.isPartial && { image: metadata.cover_image, isPartial: undefined }),
    audioAssetId: audioAssetId || undefined,
    audioUrl: audioUrl || undefined,
    durationMs: entry.durationMs || metadata.duration_ms || undefined,
    mimeType: entry.mimeType || metadata.mime_type || undefined,
    ...(entry.kind === 'voice' && { storageKey: entry.storageKey || entry.id }),
  };
}

interface PulledTexts {
  /** By memo id. */
  texts: ReadonlyMap<string, string>;
  /** The entries from before the texts were requested. What was edited or sent since then is newer. */
  snapshot: readonly DiaryEntry[];
  /** False for the texts of old app versions, which may hold the only copy of something: they are sent, to be joined. */
  isCompared: boolean;
}

/** The entries with the texts that other devices have given them. Those with an unsent edit stay as they are. */
export function withPulledTexts<Entry extends DiaryEntry | StoredDiaryEntry>(
  entries: readonly Entry[],
  { texts, snapshot, isCompared }: PulledTexts,
): readonly Entry[] {
  const isSettled = ({ pendingSync, textUnsent }: StoredDiaryEntry | DiaryEntry) =>
    !pendingSync && !textUnsent;
  const settledTexts = new Map(snapshot.filter(isSettled).map(({ id, text }) => [id, text]));
  const updated = entries.map((entry) => {
    const text = texts.get(entry.id) ?? entry.text ?? '';
    if (text === (entry.text ?? '') || !isSettled(entry)) return entry;
    if (!isCompared) return { ...entry, textUnsent: true };
    return settledTexts.has(entry.id) && settledTexts.get(entry.id) === entry.text
      ? { ...entry, text }
      : entry;
  });
  return updated.some((entry, index) => entry !== entries[index]) ? updated : entries;
}
