import { randomUUID } from 'node:crypto';
import { resolveAiContentKind } from '@/services/media/model/aiProvenance';
import {
  musicCoverImage,
  musicCoverThumbnail,
  readMetaList,
  readMetaText,
} from '@/services/vault/model/musicItem';
import type { Queries } from '../contract';
import { findSongs, playlistSongRow } from './librarySongs';
import { changeGridUsage } from './points';

const PENDING_LIFETIME_MS = 24 * 3600_000;
const SONG_GRID_UNITS = 100;
const STEM_GROUP_GRID_UNITS = 200;

export interface VaultSong {
  id: string;
  user_id: string;
  title: string;
  status: 'saved' | 'pending';
  expires_at: Date | null;
  library_id: string | null;
  auto_saved: boolean;
  metadata: Record<string, unknown>;
  created_at: Date;
  updated_at: Date;
}

/** Songs of one vault that `rest` names and orders; those taken over from the library tell what it says today. */
export async function findVaultSongs<Song extends VaultSong = VaultSong>(
  rows: Queries,
  now: number,
  rest: string,
  params: unknown[],
): Promise<Song[]> {
  const items = await rows.query<Song>(`select item.* ${rest}`, params);
  const taken = items.filter((item) => item.auto_saved && item.library_id).map((item) => item.library_id);
  const songs = taken.length
    ? await findSongs(rows, items[0]!.user_id, 'where song.id = any ($2)', [taken])
    : [];
  const byId = new Map(songs.map((song) => [song.id, playlistSongRow(song, now)]));
  return items.map((item) => {
    const song = item.auto_saved ? byId.get(item.library_id ?? '') : undefined;
    return song ? { ...item, title: song.title, metadata: { ...song, ...item.metadata } } : item;
  });
}

/** What a song's metadata says beside what its maker wrote there. */
export const vaultMetadata = ({ id, metadata, status, expires_at, library_id, auto_saved }: VaultSong) => ({
  ...metadata,
  status,
  ...(status === 'saved' ? { oss_key: ossKeyOf(id) } : { expires_at }),
  // Only publishing writes a version, so a song that has one and no library entry was taken back.
  ...(!library_id && 'asset_version' in metadata && { library_deleted: true }),
  ...(library_id && { library_id, published: !auto_saved }),
  ...(auto_saved && { auto_saved_from_library: true }),
});

/** What the vault works out from a song's source and its maker. Rows outside the vault have to state it. */
export const derivedFacts = ({ metadata }: VaultSong) => ({
  cover_image: musicCoverImage(metadata) ?? null,
  cover_thumbnail: musicCoverThumbnail(metadata) ?? null,
  genre: readMetaText(metadata, 'genre') || null,
  moods: readMetaList(metadata, 'moods'),
  ai_content_kind: resolveAiContentKind(metadata) ?? null,
});

export const vaultAudio = ({ metadata, status }: VaultSong): string =>
  String((status === 'saved' ? metadata.audio_url : metadata.temp_url) ?? '');

/** Where the real service would keep a saved song's file; the app publishes only songs that have a key. */
export const ossKeyOf = (id: string): string => `music/${id}.wav`;

/** Temporary songs and copies from the library are free, and a group pays for its stems. */
export function gridUnitsOf(song: Pick<VaultSong, 'status' | 'auto_saved' | 'metadata'>): number {
  if (song.status !== 'saved' || song.auto_saved || song.metadata.type === 'stem') return 0;
  return song.metadata.type === 'stem_group' ? STEM_GROUP_GRID_UNITS : SONG_GRID_UNITS;
}

export interface NewVaultSong {
  id?: string;
  title: string;
  audioUrl: string;
  /** A pending song is gone after a day; a saved one takes capacity, and is refused when there is none. */
  status: VaultSong['status'];
  /** Length, style, lyrics, cover and provenance, in the app's names (`duration_ms`, `cover_image`, …). */
  metadata?: Record<string, unknown>;
}

/** Puts a song into a vault. */
export async function addVaultSong(
  rows: Queries,
  profileId: string,
  { id = randomUUID(), title, audioUrl, status, metadata }: NewVaultSong,
  now: number,
): Promise<VaultSong> {
  const isSaved = status === 'saved';
  const stored = { ...metadata, [isSaved ? 'audio_url' : 'temp_url']: audioUrl };
  await changeGridUsage(rows, profileId, gridUnitsOf({ status, auto_saved: false, metadata: stored }), now);
  const song = await rows.one<VaultSong>(
    `insert into music_vault_items (id, user_id, title, status, expires_at, metadata, created_at, updated_at)
      values ($1, $2, $3, $4, $5, $6::jsonb, $7, $7) returning *`,
    [
      id,
      profileId,
      title,
      status,
      isSaved ? null : new Date(now + PENDING_LIFETIME_MS),
      JSON.stringify(stored),
      new Date(now),
    ],
  );
  return song!;
}

export interface NewStemGroup {
  title: string;
  stems: { stem: string; audioUrl: string }[];
  /** Written on the group and on each stem: `mvsep_hash`, `origin_source_url`, `source_title`, … */
  metadata?: Record<string, unknown>;
}

/** Puts a separated song into a vault: an item for each stem, and the group, which lists them as `stems`. */
export async function addVaultStemGroup(
  rows: Queries,
  profileId: string,
  { title, stems, metadata }: NewStemGroup,
  now: number,
): Promise<VaultSong> {
  const shared = { module_source: 'audio_lab_mvsep', ...metadata };
  const entries = stems.map(({ stem, audioUrl }) => ({
    item_id: randomUUID(),
    stem,
    title: `${title}-${stem}`,
    audio_url: audioUrl,
  }));
  const addSaved = (song: Omit<NewVaultSong, 'status'>) =>
    addVaultSong(rows, profileId, { ...song, status: 'saved' }, now);

  const group = await addSaved({
    title,
    audioUrl: '',
    metadata: { ...shared, type: 'stem_group', stems: entries },
  });
  for (const entry of entries) {
    await addSaved({
      id: entry.item_id,
      title: entry.title,
      audioUrl: entry.audio_url,
      metadata: { ...shared, type: 'stem', group_id: group.id, stem: entry.stem },
    });
  }
  return group;
}
