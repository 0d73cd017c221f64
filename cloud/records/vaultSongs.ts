import { randomUUID } from 'node:crypto';
import { resolveAiContentKind } from '@/services/media/model/aiProvenance';
import {
  musicCoverImage,
  musicCoverThumbnail,
  readMetaList,
  readMetaText,
} from '@/services/vault/model/musicItem';
import { HttpError, type Queries } from '../contract';
import type { Owner } from '../requests';
import { findSongs, playlistSongRow } from './librarySongs';
import { changeGridUsage } from './points';

const PENDING_LIFETIME_MS = 24 * 3600_000;
const SONG_GRID_UNITS = 100;
export const STEM_GROUP_GRID_UNITS = 200;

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

/**
 * The songs of a vault that the SQL of `rest` selects and sorts. Copies from the library show the library's
 * current data.
 */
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

/** The owner's song, if it is still in the vault. */
export async function findVaultSong(
  rows: Queries,
  profileId: string,
  id: string | null | undefined,
  now: number,
) {
  const rest = 'from music_vault_items item where item.user_id = $1 and item.id::text = $2';
  const [song] = await findVaultSongs(rows, now, rest, [profileId, id ?? '']);
  return song;
}

export async function requireVaultSong(rows: Queries, { profileId }: Owner, id: string, now: number) {
  const song = await findVaultSong(rows, profileId, id, now);
  if (!song) throw new HttpError(404, '歌曲不存在');
  return song;
}

/** The metadata in a song's response: the stored fields, and those that follow from its row. */
export const vaultMetadata = ({ id, metadata, status, expires_at, library_id, auto_saved }: VaultSong) => ({
  ...metadata,
  status,
  ...(status === 'saved' ? { oss_key: ossKeyOf(id) } : { expires_at }),
  // Only publishing adds a version, so a song with a version but without a library entry was unpublished.
  ...(!library_id && 'asset_version' in metadata && { library_deleted: true }),
  ...(library_id && { library_id, published: !auto_saved }),
  ...(auto_saved && { auto_saved_from_library: true }),
});

/**
 * Fields that the vault derives from a song's source and its creator. Rows outside the vault need them
 * explicitly.
 */
export const derivedFacts = ({ metadata }: VaultSong) => ({
  cover_image: musicCoverImage(metadata) ?? null,
  cover_thumbnail: musicCoverThumbnail(metadata) ?? null,
  genre: readMetaText(metadata, 'genre') || null,
  moods: readMetaList(metadata, 'moods'),
  ai_content_kind: resolveAiContentKind(metadata) ?? null,
});

export const vaultAudio = ({ metadata, status }: VaultSong): string =>
  String((status === 'saved' ? metadata.audio_url : metadata.temp_url) ?? '');

/**
 * Where the real service would store a saved song's file; the app only publishes songs that have such a key.
 */
export const ossKeyOf = (id: string): string => `music/${id}.wav`;

/** Temporary songs, copies from the library and single stems are free; a stem group counts as a whole. */
export function gridUnitsOf(song: Pick<VaultSong, 'status' | 'auto_saved' | 'metadata'>): number {
  if (song.status !== 'saved' || song.auto_saved || song.metadata.type === 'stem') return 0;
  return song.metadata.type === 'stem_group' ? STEM_GROUP_GRID_UNITS : SONG_GRID_UNITS;
}

export interface NewVaultSong {
  id?: string;
  title: string;
  audioUrl: string;
  /**
   * A pending song expires after a day; a saved one takes up capacity, and is refused if there is none left.
   */
  status: VaultSong['status'];
  /**
   * Length, style, lyrics, cover and provenance, with the app's field names (`duration_ms`, `cover_image`,
   * …).
   */
  metadata?: Record<string, unknown>;
}

/** Adds a song to a vault. */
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
  /** Stored with the group and with each stem: `mvsep_hash`, `origin_source_url`, `source_title`, … */
  metadata?: Record<string, unknown>;
}

/** Adds a separated song to a vault: an item for each stem, and the group, which lists them as `stems`. */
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
