import { clamp } from '@/lib/numbers';
import { isRecord, type JsonRecord } from '@/lib/values';
import { hasLibraryIdentity } from '@/player/model/identity';
import type { PlayerQueue, Track } from '@/player/model/track';
import type { ServerQueue } from '../musicLibrary';
import { normalizeTrack } from './normalizeTrack';
import { DEFAULT_QUEUE_NAME, normalizeQueue, SINGLE_QUEUE_ID, TRIAL_QUEUE_ID } from './queue';
import { trackFromFavoriteSong, trackFromPlaylistSong } from './songRows';

/**
 * Converts playlists and stored queues to the player's queues, and back. A shell is a queue whose tracks
 * aren't loaded yet.
 */

/** The fields that are read of a playlist, the user's own or a favourite. */
export interface PlaylistRecord {
  id: string;
  name?: string | null;
  kind?: string | null;
  songs?: readonly object[] | null;
}

const songsOf = (playlist: PlaylistRecord): JsonRecord[] => (playlist.songs ?? []) as JsonRecord[];

export const queueShellFromPlaylist = ({ id, name, kind }: PlaylistRecord): PlayerQueue => {
  const liked = kind === 'liked';
  return { id, name: name || (liked ? '喜欢' : '未命名歌单'), kind: liked ? 'liked' : undefined, tracks: [] };
};

export const queueFromPlaylist = (playlist: PlaylistRecord): PlayerQueue =>
  normalizeQueue({
    ...queueShellFromPlaylist(playlist),
    // A stem group can't be played, so it is left out. A published song without a URL can: it gets one when
    // it is played.
    tracks: songsOf(playlist)
      .map(trackFromPlaylistSong)
      .filter(({ audioUrl, libraryId }) => audioUrl || libraryId),
  });

export const queueShellFromFavoritePlaylist = ({ id, name }: PlaylistRecord): PlayerQueue => ({
  id,
  name: name || '收藏歌单',
  kind: 'favorite',
  tracks: [],
});

export const queueFromFavoritePlaylist = (playlist: PlaylistRecord): PlayerQueue =>
  normalizeQueue({
    ...queueShellFromFavoritePlaylist(playlist),
    tracks: songsOf(playlist).map(trackFromFavoriteSong),
  });

/** The audition and liked queues are excluded, because they are separate lists on the server. */
export const isSyncablePersonalQueue = ({ id, kind, tracks }: PlayerQueue): boolean =>
  id !== TRIAL_QUEUE_ID &&
  id !== SINGLE_QUEUE_ID &&
  kind !== 'trial' &&
  kind !== 'liked' &&
  tracks.length > 0;

/** Leaves out the URL of a library song: it would expire, and the server provides a new one for playback. */
function storedTrack(track: Track): Track {
  const stored = normalizeTrack(track);
  if (!hasLibraryIdentity(stored)) return stored;
  const { authorizationMode: _, ...rest } = stored;
  return { ...rest, audioUrl: '', audioUrls: [], audioUrlExpiresAt: null };
}

export function toServerQueue({ id, name, kind, tracks }: PlayerQueue, lastPlayedIndex = 0): ServerQueue {
  return {
    id,
    name: name || DEFAULT_QUEUE_NAME,
    kind,
    tracks: tracks.map(storedTrack),
    last_played_index: clamp(lastPlayedIndex, 0, Math.max(0, tracks.length - 1)),
  };
}

export function queueFromServerQueue(queue: unknown): PlayerQueue | undefined {
  if (!isRecord(queue) || !queue.id || !Array.isArray(queue.tracks) || queue.tracks.length === 0) {
    return undefined;
  }
  return normalizeQueue({
    id: queue.id,
    name: queue.name,
    kind: queue.kind === 'favorite' ? 'favorite' : undefined,
    tracks: queue.tracks,
  });
}

export function queueShellFromServerSummary(summary: unknown): PlayerQueue | undefined {
  if (!isRecord(summary) || !summary.id) return undefined;
  const listsTracks = Array.isArray(summary.tracks) && summary.tracks.length > 0;
  if (!listsTracks && !(Number(summary.song_count) > 0)) return undefined;
  return normalizeQueue({ id: summary.id, name: summary.name, tracks: [] });
}
