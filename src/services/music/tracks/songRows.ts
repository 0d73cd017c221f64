import type { JsonRecord } from '@/lib/values';
import type { Track } from '@/player/model/track';
import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';
import type { PlaylistSong, PlaylistSummary } from '../playlists';
import { normalizeTrack, type TrackLike } from './normalizeTrack';
import { styleOfRow, styleSourceOfRow } from './styleSource';

/**
 * Converts a song row of the server to a track. Ids, covers and URLs are in different columns in every list,
 * so the caller passes them in `own`.
 */
const trackFromSongRow = (row: JsonRecord, own: TrackLike): Track =>
  normalizeTrack({
    ...styleOfRow(row),
    title: row.title,
    durationMs: row.duration_ms,
    isInstrumental: row.is_instrumental === true,
    styleSource: styleSourceOfRow(row),
    status: 'saved',
    authorName: row.publisher_name,
    authorAvatarUrl: row.publisher_avatar,
    aiKind: row.ai_content_kind || undefined,
    audioUrl: row.audio_url,
    ...own,
  });

const playlistFields = (row: JsonRecord): TrackLike => ({
  audioUrlExpiresAt: row.audio_url_expires_at,
  authorizationMode: row.authorization_mode,
  coverImage: row.cover_image || row.cover_thumbnail,
  coverThumbnail: row.cover_thumbnail || row.cover_image || null,
});

/** A song of an own playlist. */
export const trackFromPlaylistSong = (row: JsonRecord): Track =>
  trackFromSongRow(row, {
    ...playlistFields(row),
    id: row.vault_item_id,
    libraryId: row.library_id || undefined,
    vaultItemId: row.vault_item_id,
  });

/** A song of a favourited playlist of the public library. */
export const trackFromFavoriteSong = (row: JsonRecord): Track =>
  trackFromSongRow(row, { ...playlistFields(row), id: row.music_id, libraryId: row.music_id });

/** A song of a chart. */
export const trackFromChartItem = (row: JsonRecord): Track =>
  trackFromSongRow(row, {
    id: row.id,
    libraryId: row.id,
    coverImage: resolveImageUrl(row.cover_image_url),
    coverThumbnail: resolveImageUrl(row.cover_thumbnail_url),
    authorAvatarUrl: resolveAvatarUrl(row.publisher_avatar) ?? null,
  });

/** A song of a published playlist. If it has no author, the playlist's publisher is shown. */
export const playlistSongToTrack = (song: PlaylistSong, playlist: PlaylistSummary): Track =>
  trackFromSongRow(
    { ...song },
    {
      ...playlistFields({ ...song }),
      id: song.music_id,
      libraryId: song.music_id,
      title: song.title || 'VESARO Music',
      coverImage: song.cover_image,
      coverThumbnail: song.cover_thumbnail || undefined,
      authorName: song.publisher_name || playlist.publisher_name,
      authorAvatarUrl: song.publisher_avatar || playlist.publisher_avatar,
    },
  );
