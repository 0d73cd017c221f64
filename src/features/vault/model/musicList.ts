import { asText, type JsonRecord } from '@/lib/values';
import {
  isSavedMusic,
  isStemGroupItem,
  isStemTrackItem,
  type MusicVaultItem,
  stemGroupDedupeKey,
  stemsOf,
} from '@/services/vault/model/musicItem';
import type { VaultStats } from './stats';

export const MUSIC_FILTERS = ['all', 'saved', 'pending', 'stem'] as const;
export type VaultMusicFilter = (typeof MUSIC_FILTERS)[number];

/** The data that the publish dialog reports about the published work. */
export interface PublishedWork {
  type: string;
  id?: string;
  title?: string;
  description?: string;
  mediaUrl?: string;
}

/** The server's list without stem groups that are empty or duplicate an earlier one. */
export function dropRedundantStemGroups(items: readonly MusicVaultItem[]): MusicVaultItem[] {
  const seen = new Set<string>();
  return items.filter((item) => {
    if (!isStemGroupItem(item.metadata)) return true;
    const key = stemGroupDedupeKey(item);
    if (stemsOf(item).length === 0 || seen.has(key)) return false;
    seen.add(key);
    return true;
  });
}

/** The items that a filter shows, and the text to show if there are none. */
export function filterMusic(items: readonly MusicVaultItem[], filter: VaultMusicFilter) {
  const showsGroups = filter === 'all' || filter === 'stem';
  const groups = showsGroups ? items.filter(({ metadata }) => isStemGroupItem(metadata)) : [];
  const songs = items.filter(
    ({ metadata }) =>
      !isStemGroupItem(metadata) &&
      !isStemTrackItem(metadata) &&
      (filter === 'all' || (filter !== 'stem' && metadata.status === filter)),
  );
  const emptyText =
    items.length === 0 && filter !== 'stem' ? 'vault.empty_music' : 'vault.empty_music_filter';
  return { groups, songs, emptyText: groups.length + songs.length === 0 ? emptyText : null } as const;
}

export const musicStats = (items: readonly MusicVaultItem[]): VaultStats => ({
  total: items.length,
  pending: items.filter(({ metadata }) => metadata.status === 'pending').length,
  saved: items.filter(({ metadata }) => isSavedMusic(metadata)).length,
});

/** Removing a stem group also removes its stems. */
export const withoutMusicItem = (items: readonly MusicVaultItem[], id: string): MusicVaultItem[] =>
  items.filter(
    (item) => item.id !== id && !(item.metadata.group_id === id && isStemTrackItem(item.metadata)),
  );

export const withMetadata = (item: MusicVaultItem, changes: JsonRecord): MusicVaultItem => ({
  ...item,
  metadata: { ...item.metadata, ...changes },
});

/** If the reply has no permanent URL, the song keeps its current one. */
export const asSaved = (item: MusicVaultItem, audioUrl: string): MusicVaultItem =>
  withMetadata(item, {
    status: 'saved',
    audio_url: audioUrl || item.metadata.audio_url || item.metadata.temp_url,
  });

export const asPublished = (item: MusicVaultItem, work: PublishedWork, result: JsonRecord): MusicVaultItem =>
  withMetadata(
    { ...item, title: work.title || item.title },
    {
      published: true,
      library_id: result.library_id,
      audio_url: result.new_audio_url || work.mediaUrl,
      oss_key: result.oss_key,
      global_track_id: result.global_track_id,
      asset_version: 'v1',
      work_description: asText(result.description) || work.description || '',
      work_prompt_public: result.prompt_public === true,
    },
  );

/** A song that is or was in the public library keeps its name there, so it can't be renamed. */
export const canRename = ({ metadata }: MusicVaultItem): boolean =>
  isSavedMusic(metadata) &&
  metadata.published !== true &&
  !metadata.library_id &&
  metadata.library_deleted !== true;
