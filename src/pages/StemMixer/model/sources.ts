import { asList, asRecord, asText, type JsonRecord, trimmedText } from '@/lib/values';
import {
  isSavedMusic,
  isStemGroupItem,
  isStemTrackItem,
  type StemEntry,
  UNTITLED_SONG,
} from '@/services/vault/model/musicItem';

type GroupStem = StemEntry;

/** The stems of a song, stored as a group in the vault. */
export interface StemGroup {
  group_id: string;
  title: string;
  stems: GroupStem[];
  metadata: JsonRecord;
}

export interface SeparableSong {
  id: string;
  title: string;
  audio_url: string;
}

/** A chosen song that isn't separated yet. */
export interface PendingSource {
  sourceUrl: string;
  title: string;
  from: 'upload' | 'library';
  sourceItemId?: string;
}

export const groupDisplayTitle = ({ title, metadata }: StemGroup): string =>
  trimmedText(asRecord(metadata.source_song).title) ?? trimmedText(metadata.source_title) ?? title.trim();

const normalizeGroupStems = (stems: unknown): GroupStem[] =>
  asList(stems)
    .map(asRecord)
    .map((entry, index) => {
      const stem = trimmedText(entry.stem) ?? `stem-${index + 1}`;
      return {
        item_id: asText(entry.item_id),
        stem,
        audio_url: asText(entry.audio_url),
        title: trimmedText(entry.title) ?? stem,
      };
    })
    .filter(({ audio_url }) => audio_url);

/** Reads the reply for a single group as well as an item of the list. */
export function normalizeGroup(reply: JsonRecord): StemGroup {
  const metadata = asRecord(reply.metadata);
  return {
    group_id: asText(reply.group_id ?? reply.id),
    title: asText(reply.title),
    stems: normalizeGroupStems(reply.stems ?? metadata.stems),
    metadata,
  };
}

/** The audio lab saves each stem as a song of its own. */
const isLabStem = ({ stem, mvsep_hash }: JsonRecord): boolean => Boolean(asText(stem) && asText(mvsep_hash));

export const separableSongs = (items: JsonRecord[]): SeparableSong[] =>
  items.flatMap((item) => {
    const metadata = asRecord(item.metadata);
    const audio_url = asText(metadata.audio_url);
    const isStem = isStemGroupItem(metadata) || isStemTrackItem(metadata) || isLabStem(metadata);
    if (!audio_url || !isSavedMusic(metadata) || isStem) return [];
    return [{ id: String(item.id), title: asText(item.title) || UNTITLED_SONG, audio_url }];
  });

export function restorePendingSource(stored: unknown): PendingSource | null {
  const { sourceUrl, title, from, sourceItemId } = asRecord(stored);
  if (!asText(sourceUrl)) return null;
  return {
    sourceUrl: asText(sourceUrl),
    title: asText(title) || UNTITLED_SONG,
    from: from === 'upload' ? 'upload' : 'library',
    sourceItemId: asText(sourceItemId) || undefined,
  };
}
