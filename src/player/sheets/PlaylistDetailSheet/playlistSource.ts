/*
 * Brings library playlists and works into the same shapes, so the sheet rarely needs to know which
 * one it shows. A summary is available without a request, a detail comes from a cache or the
 * server, and its songs can be turned into tracks.
 */
import {
  getPlaylist,
  getPublishedPlaylist,
  getWorkDetail,
  type PlaylistDetail,
  type PlaylistSummary,
  peekPublishedPlaylistCache,
  peekWorkDetailCache,
  type UserPlaylist,
} from '@/services/music/playlists';
import { playlistSongToTrack } from '@/services/music/tracks/songRows';
import type { ProfileWork } from '@/services/works/profileWorks';
import type { Track } from '../../model/track';

/** A playlist of the public library, or one that is published as a work on a user's profile. */
export type PlaylistSource =
  { kind: 'published'; summary: PlaylistSummary } | { kind: 'work'; work: ProfileWork };

export const UNNAMED_PLAYLIST = '未命名歌单';
export const UNNAMED_PUBLISHER = 'VESARO 用户';

/**
 * The counts are filled with 0 because they aren't taken from the work; they say nothing about the
 * real numbers.
 */
const playlistSummaryFromWork = (work: ProfileWork): PlaylistSummary => ({
  id: work.id,
  name: work.title || UNNAMED_PLAYLIST,
  cover_url: work.cover_url || null,
  description: work.description || null,
  publisher_id: work.owner_id || '',
  publisher_name: work.owner_profile?.display_name || UNNAMED_PUBLISHER,
  publisher_avatar: work.owner_profile?.avatar_url || '',
  play_count: 0,
  subscribe_count: 0,
  favorite_count: 0,
  recommend_count: 0,
  share_count: 0,
  is_featured: false,
  sort_weight: 0,
  tags: [],
  song_count: 0,
  published_at: work.created_at || '',
  created_at: work.created_at || '',
});

/**
 * The owner's values win unless they are empty. A stored `song_count` is used even when it is 0;
 * only a missing one is replaced by the number of songs. The id becomes that of the owner's
 * playlist, not of the work. Songs without a publisher name or avatar take those of the summary.
 */
const playlistDetailFromOwnPlaylist = (own: UserPlaylist, summary: PlaylistSummary): PlaylistDetail => ({
  ...summary,
  id: own.id,
  name: own.name || summary.name,
  cover_url: own.cover_url || summary.cover_url,
  description: own.description || summary.description,
  song_count: own.song_count ?? own.songs?.length ?? 0,
  songs: (own.songs ?? []).map((song) => ({
    ...song,
    music_id: song.library_id || song.vault_item_id,
    publisher_id: summary.publisher_id,
    publisher_name: song.publisher_name || summary.publisher_name,
    publisher_avatar: song.publisher_avatar || summary.publisher_avatar,
  })),
});

/**
 * Builds a new object for a work at each call, so the result is unsuited as a hook dependency; its
 * id is stable.
 */
export const summaryOf = (source: PlaylistSource): PlaylistSummary =>
  source.kind === 'work' ? playlistSummaryFromWork(source.work) : source.summary;

export const peekDetail = (source: PlaylistSource): PlaylistDetail | undefined =>
  source.kind === 'work'
    ? peekWorkDetailCache(source.work.id)
    : peekPublishedPlaylistCache(source.summary.id);

export async function loadDetail(source: PlaylistSource): Promise<PlaylistDetail> {
  if (source.kind === 'published') return getPublishedPlaylist(source.summary.id);
  const { work } = source;
  try {
    return await getWorkDetail(work.id);
  } catch (error) {
    // A work that isn't public yet can still be shown to its owner.
    if (!work.source_id) throw error;
    // If this request fails as well, its error reaches the caller instead of the first one.
    return playlistDetailFromOwnPlaylist(await getPlaylist(work.source_id), playlistSummaryFromWork(work));
  }
}

/**
 * Gives an empty list while there is no detail.
 */
export const playableTracks = (detail: PlaylistDetail | undefined): Track[] =>
  detail?.songs.filter((song) => song.audio_url).map((song) => playlistSongToTrack(song, detail)) ?? [];

/**
 * 999 stays 999, 1500 becomes 2k and 2,340,000 becomes 2.3M.
 */
export function formatFavoriteCount(count: number): string {
  if (count >= 1_000_000) return `${(count / 1_000_000).toFixed(1)}M`;
  return count >= 1000 ? `${Math.round(count / 1000)}k` : String(count);
}
