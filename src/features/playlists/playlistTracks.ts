/*
 * Prepares song data for display in track rows: durations, subtitles and requests for loading
 * covers in advance. These are plain functions without shared state; the track row uses the first
 * two and the playlist editor uses the last.
 */
import { clockTime } from '@/lib/media/clockTime';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { coverCacheKey, coverThumbCacheKey, librarySongKeyBase } from '@/services/music/coverKeys';
import { localizeStyleTag } from '@/services/music/musicStyles/tags';
import type { UserPlaylistSong } from '@/services/music/playlists';

const SUBTITLE_TAGS = 3;
const PREFETCHED_SONGS = 12;

/**
 * Rounds to whole seconds before formatting, so 61,499 ms counts as 61 seconds and 61,500 ms as
 * 62.
 */
export const formatTrackTime = (durationMs: unknown): string =>
  clockTime(Math.round(Number(durationMs) / 1000));

export function playlistTrackSubtitle(
  genre: string | null | undefined,
  moods: readonly string[] | null | undefined,
  language: string,
): string {
  // Empty tags are removed before the cut, so they don't use up a place. A genre with four moods
  // keeps the genre and the first two moods.
  const tags = [genre, ...(Array.isArray(moods) ? moods : [])].filter(Boolean).slice(0, SUBTITLE_TAGS);
  return tags.map((tag) => localizeStyleTag(tag, language)).join(' · ') || 'VESARO Music';
}

/** The covers of the first rows, to be passed to `prefetchThumbnails`. */
export const playlistThumbnailRequests = (
  songs: readonly Pick<UserPlaylistSong, 'library_id' | 'cover_image' | 'cover_thumbnail'>[],
) =>
  songs.slice(0, PREFETCHED_SONGS).flatMap(({ library_id, cover_image, cover_thumbnail }) => {
    const src = resolveImageUrl(cover_thumbnail || cover_image);
    // An empty array makes flatMap drop the song, so the result can be shorter than the slice.
    if (!library_id || !src) return [];
    // The key has to follow the image chosen above, or a full cover would be stored under the
    // thumbnail's key.
    const keyOf = cover_thumbnail ? coverThumbCacheKey : coverCacheKey;
    return { cacheKey: keyOf(librarySongKeyBase(library_id)), src };
  });
