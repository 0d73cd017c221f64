import { listenerList } from '@/lib/async/listeners';
import { onWake } from '@/lib/dom/wakeEvents';
import type { JsonRecord } from '@/lib/values';
import { bffFetch, roleApiRequest } from '@/services/api/bffFetch';
import { ignoreMissing, isUndecided, repeatIfCut } from '@/services/api/failures';
import { acceptedReply } from '@/services/api/replies';
import {
  getMusicLibraryCached,
  invalidateMusicLibraryCache,
  peekMusicLibraryCache,
} from './musicLibraryCache';

/** The signed-in user's own playlists, and those that users have published. */

interface SongRow {
  title: string;
  audio_url: string;
  audio_url_expires_at?: string | null;
  authorization_mode?: string;
  cover_image: string | null;
  cover_thumbnail: string | null;
  duration_ms: number;
  genre?: string | null;
  moods?: string[] | null;
  grooves?: string[] | null;
  scale?: string | null;
  time_sig?: string | null;
  bpm?: string | number | null;
  is_instrumental?: boolean | null;
  style_preset?: JsonRecord | null;
  publisher_name?: string | null;
  publisher_avatar?: string | null;
  lyrics?: string | null;
  sort_order?: number;
  ai_content_kind?: string | null;
}

export interface UserPlaylistSong extends SongRow {
  id: string;
  vault_item_id: string;
  library_id: string | null;
}

export interface UserPlaylist {
  id: string;
  name: string;
  description: string | null;
  cover_url: string | null;
  song_count: number;
  /** "liked" marks the one playlist that holds the account's liked songs. */
  kind?: string | null;
  published_status?: string | null;
  songs?: UserPlaylistSong[];
}

export interface PlaylistSummary {
  id: string;
  name: string;
  cover_url: string | null;
  description: string | null;
  publisher_id: string;
  publisher_name: string;
  publisher_avatar: string;
  play_count: number;
  /** The older name of the favourite count, used if that is missing. */
  subscribe_count: number;
  favorite_count?: number;
  recommend_count: number;
  share_count: number;
  is_featured: boolean;
  sort_weight: number;
  tags: string[];
  song_count: number;
  published_at: string;
  created_at: string;
}

export interface PlaylistSong extends SongRow {
  music_id: string;
  publisher_id?: string;
}

export interface PlaylistDetail extends PlaylistSummary {
  songs: PlaylistSong[];
}

export type PlaylistChanges =
  | { name?: string; description?: string }
  | { cover_url: string; cover_image_source_type: 'generated'; cover_image_id: string };

export interface PublishedPlaylist {
  library_playlist_id: string;
  song_count: number;
  /** Whether this replaces an earlier published copy, and its revision number. */
  is_revision: boolean;
  revision_no: number;
}

export interface FavoriteState {
  favorited: boolean;
  favorite_count: number;
  subscribe_count: number;
}

const segment = encodeURIComponent;
const ownPath = (id: string): string => `/api/role/playlist/${segment(id)}`;
const libraryPath = (id: string): string => `/api/playlist-library/${segment(id)}`;

const changes = listenerList();

/** Tells every screen that the user's own playlists must be read again. */
export const onPlaylistChange = changes.subscribe;

/** Also for what changes playlists indirectly, such as the deletion of a song. */
export function notifyPlaylistChange(): void {
  invalidateMusicLibraryCache();
  changes.notify();
}

// Another device may have changed playlists meanwhile.
onWake(['visible'], invalidateMusicLibraryCache);

/** A failed change is announced, too, because perhaps only its answer was lost. */
const change = <Body extends JsonRecord>(method: string, path: string, json?: object): Promise<Body> =>
  roleApiRequest<Body>(path, { method, json }).finally(notifyPlaylistChange);

export const createPlaylist = async (fields: { name: string; description?: string }): Promise<UserPlaylist> =>
  (await change<{ playlist: UserPlaylist }>('POST', '/api/role/playlist/create', fields)).playlist;

export const listMyPlaylists = (): Promise<UserPlaylist[]> =>
  getMusicLibraryCached('list', async () => {
    const { items } = await roleApiRequest<{ items?: UserPlaylist[] }>('/api/role/playlist/list');
    return items ?? [];
  });

export const getPlaylist = (id: string): Promise<UserPlaylist> =>
  getMusicLibraryCached(
    `playlist:${id}`,
    async () => (await roleApiRequest<{ playlist: UserPlaylist }>(ownPath(id))).playlist,
  );

export const peekPlaylistCache = (id: string): UserPlaylist | undefined =>
  peekMusicLibraryCache(`playlist:${id}`);

export const updatePlaylist = async (id: string, changes: PlaylistChanges): Promise<UserPlaylist> =>
  (await repeatIfCut(() => change<{ playlist: UserPlaylist }>('PATCH', ownPath(id), changes))).playlist;

export async function deletePlaylist(id: string): Promise<void> {
  await repeatIfCut(() => change('DELETE', ownPath(id))).catch(ignoreMissing);
}

/**
 * The playlist's songs if it contains all of these ids, which means that the addition has worked and only its
 * answer was lost.
 */
export async function findAddedSongs(
  id: string,
  songIds: readonly string[],
): Promise<UserPlaylistSong[] | null> {
  const { songs = [] } = await getPlaylist(id);
  const held = new Set(songs.flatMap((song) => [song.vault_item_id, song.library_id]));
  return songIds.every((songId) => held.has(songId)) ? songs : null;
}

/** Accepts ids of vault items and of published songs. */
export async function addSongsToPlaylist(
  id: string,
  vaultItemIds: readonly string[],
): Promise<{ songs: UserPlaylistSong[]; song_count: number }> {
  try {
    const reply = await change<{ songs?: UserPlaylistSong[]; song_count?: number }>(
      'POST',
      `${ownPath(id)}/songs`,
      { vault_item_ids: vaultItemIds },
    );
    return { songs: reply.songs ?? [], song_count: reply.song_count ?? 0 };
  } catch (error) {
    const songs = isUndecided(error) && (await findAddedSongs(id, vaultItemIds).catch(() => null));
    if (!songs) throw error;
    return { songs, song_count: songs.length };
  }
}

export async function removeSongFromPlaylist(id: string, songId: string): Promise<void> {
  await change('DELETE', `${ownPath(id)}/songs/${segment(songId)}`);
}

export const publishPlaylist = (
  id: string,
  options: { title?: string; description?: string } = {},
): Promise<PublishedPlaylist> =>
  change<PublishedPlaylist & JsonRecord>('POST', `${ownPath(id)}/publish`, options);

export const getPublishedPlaylist = (id: string): Promise<PlaylistDetail> =>
  getMusicLibraryCached(
    `published:${id}`,
    async () => (await roleApiRequest<{ data: PlaylistDetail }>(libraryPath(id))).data,
  );

export const peekPublishedPlaylistCache = (id: string): PlaylistDetail | undefined =>
  peekMusicLibraryCache(`published:${id}`);

export function listFavoritePlaylists({ page = 1, pageSize = 100 } = {}): Promise<{
  data: PlaylistSummary[];
  total: number;
}> {
  const query = new URLSearchParams({ page: String(page), page_size: String(pageSize) }).toString();
  return getMusicLibraryCached(`favorite-list:${query}`, async () => {
    const reply = await roleApiRequest<{ data?: PlaylistSummary[]; total?: number }>(
      `/api/playlist-library/favorites?${query}`,
    );
    return { data: reply.data ?? [], total: reply.total ?? 0 };
  });
}

/** A playlist that was published as a profile work, with its songs. */
export const getWorkDetail = (workId: string): Promise<PlaylistDetail> =>
  getMusicLibraryCached(`work-detail:${workId}`, async () => {
    const path = `/api/playlist-library/work-detail/${segment(workId)}`;
    return (await roleApiRequest<{ data: PlaylistDetail }>(path)).data;
  });

export const peekWorkDetailCache = (workId: string): PlaylistDetail | undefined =>
  peekMusicLibraryCache(`work-detail:${workId}`);

type FavoriteReply = Partial<FavoriteState> & { subscribed?: boolean } & JsonRecord;
const isFavorited = (reply: FavoriteReply): boolean => reply.favorited ?? reply.subscribed ?? false;

/** On older servers, favourites are called subscriptions. */
export async function isPlaylistFavorited(id: string): Promise<boolean> {
  try {
    return isFavorited(await roleApiRequest<FavoriteReply>(`${libraryPath(id)}/favorited`));
  } catch {
    return isFavorited(await roleApiRequest<FavoriteReply>(`${libraryPath(id)}/subscribed`));
  }
}

/** Toggles the favourite, and returns the new state. */
export async function favoritePlaylist(id: string): Promise<FavoriteState> {
  const reply = await toggleFavorite(id).finally(invalidateMusicLibraryCache);
  const subscribers = reply.subscribe_count ?? 0;
  return {
    favorited: isFavorited(reply),
    favorite_count: reply.favorite_count ?? subscribers,
    subscribe_count: subscribers,
  };
}

/**
 * Adds the playlist to the favourites or removes it. Since the server can only toggle, its current state is
 * read first: an earlier call may have worked although its answer was lost.
 */
export async function setPlaylistFavorited(id: string, favorited: boolean): Promise<FavoriteState> {
  if ((await isPlaylistFavorited(id)) !== favorited) return favoritePlaylist(id);
  const { favorite_count, subscribe_count } = await getPublishedPlaylist(id);
  return { favorited, favorite_count: favorite_count ?? subscribe_count, subscribe_count };
}

/**
 * Each call toggles, so the older path may only be used if the newer one doesn't exist: after any other
 * failure the first call may have worked, and a second would undo it.
 */
async function toggleFavorite(id: string): Promise<FavoriteReply> {
  const response = await bffFetch(`${libraryPath(id)}/favorite`, { method: 'POST' });
  if (response.status === 404 || response.status === 405) {
    return roleApiRequest<FavoriteReply>(`${libraryPath(id)}/subscribe`, { method: 'POST' });
  }
  return acceptedReply<FavoriteReply>(response);
}

export async function recordPlaylistPlay(id: string): Promise<void> {
  await roleApiRequest(`${libraryPath(id)}/play`, { method: 'POST' }).catch(() => {});
}

/** Notifies the vault that its list of favourite playlists is outdated. */
export const FAVORITE_PLAYLISTS_CHANGED_EVENT = 'vesaro:favorite-playlists-changed';

export interface FavoritePlaylistsChange {
  id: string;
  favorited: boolean;
}

export function emitFavoritePlaylistsChanged(detail: FavoritePlaylistsChange): void {
  if (typeof window === 'undefined') return;
  window.dispatchEvent(new CustomEvent(FAVORITE_PLAYLISTS_CHANGED_EVENT, { detail }));
}
