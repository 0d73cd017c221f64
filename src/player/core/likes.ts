import { succeeds } from '@/lib/async/succeeds';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { addSongsToPlaylist, listMyPlaylists, removeSongFromPlaylist } from '@/services/music/playlists';
import { queueFromPlaylist } from '@/services/music/tracks/queueRecords';
import { setWorkInteraction } from '@/services/works/workInteractions';
import { isSameTrack } from '../model/identity';
import type { PlayerCommands } from '../model/playerState';
import { isInLikedQueue } from '../model/queueRules';
import type { Track } from '../model/track';
import type { QueueContents } from '../queues/queueContents';
import type { QueueList } from '../queues/queueList';
import type { PlayerSession } from './session';

interface PendingLike {
  track: Track;
  liked: boolean;
  saved: Promise<boolean>;
}

/** A like adds the song to the liked playlist, and also counts towards the song's public likes. */
export function likeCommands(session: PlayerSession, list: QueueList, contents: QueueContents) {
  /** Likes that aren't saved yet, newest last. */
  let pending: PendingLike[] = [];

  const lastPending = (track: Track | null) => pending.findLast((like) => isSameTrack(like.track, track));
  const isShownLiked = (track: Track | null): boolean =>
    lastPending(track)?.liked ?? isInLikedQueue(list.all(), track);
  const showLikeState = () => session.setState({ isLiked: isShownLiked(session.state().track) });
  session.watch(() => [session.state().track, list.all()], showLikeState);

  async function getLikedPlaylistId(): Promise<string | null> {
    if (!session.status().likedPlaylistId) {
      const playlists = await listMyPlaylists().catch(() => []);
      const liked = playlists.find(({ kind }) => kind === 'liked');
      if (liked) session.setStatus({ likedPlaylistId: liked.id });
    }
    return session.status().likedPlaylistId;
  }

  async function writePlaylist(id: string, track: Track, liked: boolean): Promise<void> {
    if (liked) {
      // The vault's copy of somebody else's song, whose id the track may have, is deleted with the last like.
      const { songs } = await addSongsToPlaylist(id, [track.libraryId || track.id]);
      list.put(queueFromPlaylist({ id, name: list.find(id)?.name, kind: 'liked', songs }));
      return;
    }
    await removeSongFromPlaylist(id, track.id);
    const queue = list.find(id);
    if (queue) list.put({ ...queue, tracks: queue.tracks.filter((entry) => !isSameTrack(entry, track)) });
  }

  async function mirrorLike(track: Track, liked: boolean): Promise<void> {
    await setWorkInteraction({
      interactionType: 'like',
      targetType: 'music_library',
      targetId: track.libraryId || track.id,
      enabled: liked,
    }).catch((error: unknown) => console.warn('[MusicPlayer] sync profile work like failed:', error));
  }

  /**
   * Saves a like once the song's earlier change (`before`) is done. Resolves to whether the
   * playlist now matches it.
   */
  async function save(track: Track, liked: boolean, before?: Promise<boolean>): Promise<boolean> {
    await before;
    const playlistId = await getLikedPlaylistId();
    if (!playlistId) return false;
    const isWritten = await succeeds(writePlaylist(playlistId, track, liked));
    if (session.signal.aborted) return isWritten;
    // Even after a failure the playlist may have the change: the answer was lost, or another device made it.
    // So it is read again.
    if (!isWritten) invalidateMusicLibraryCache();
    await contents.refreshPlaylistQueue(playlistId);
    if (!isWritten && isInLikedQueue(list.all(), track) !== liked) return false;
    await mirrorLike(track, liked);
    return true;
  }

  async function setLiked(track: Track, liked: boolean): Promise<boolean> {
    const like = { track, liked, saved: save(track, liked, lastPending(track)?.saved) };
    pending = [...pending, like];
    showLikeState();
    const isSaved = await like.saved;
    pending = pending.filter((other) => other !== like);
    showLikeState();
    return isSaved;
  }

  async function toggleTrackLike(track: Track | null, liked = !isShownLiked(track)) {
    if (!track || !(await setLiked(track, liked))) return 'error';
    return liked ? 'liked' : 'unliked';
  }

  return {
    toggleTrackLike,
    toggleLike: () => toggleTrackLike(session.state().track),
    async likeTrack(track) {
      if (isShownLiked(track)) return 'already';
      return (await setLiked(track, true)) ? 'liked' : 'error';
    },
  } satisfies Partial<PlayerCommands>;
}
