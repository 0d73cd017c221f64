import { succeeds } from '@/lib/async/succeeds';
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
}

/** A like is an entry of the liked playlist, mirrored into the song's public like count. */
export function likeCommands(session: PlayerSession, list: QueueList, contents: QueueContents) {
  const pending = new Set<PendingLike>();

  function showLikeState(): void {
    const { track, queues } = session.state();
    const optimistic = [...pending].reverse().find((like) => isSameTrack(like.track, track));
    session.setState({ isLiked: optimistic?.liked ?? isInLikedQueue(queues, track) });
  }
  session.watch(() => [session.state().track, list.all()], showLikeState);

  async function getLikedPlaylistId(): Promise<string | null> {
    if (!session.status().likedPlaylistId) {
      const playlists = await listMyPlaylists().catch(() => []);
      const liked = playlists.find(({ kind }) => kind === 'liked');
      if (liked) session.setStatus({ likedPlaylistId: liked.id });
    }
    return session.status().likedPlaylistId;
  }

  async function writePlaylist(id: string, { track, liked }: PendingLike): Promise<void> {
    if (liked) {
      const { songs } = await addSongsToPlaylist(id, [track.id]);
      list.put(queueFromPlaylist({ id, name: list.find(id)?.name, kind: 'liked', songs }));
      return;
    }
    await removeSongFromPlaylist(id, track.id);
    const queue = list.find(id);
    if (queue) list.put({ ...queue, tracks: queue.tracks.filter((entry) => !isSameTrack(entry, track)) });
  }

  async function mirrorLike({ track, liked }: PendingLike): Promise<void> {
    await setWorkInteraction({
      interactionType: 'like',
      targetType: 'music_library',
      targetId: track.libraryId || track.id,
      enabled: liked,
    }).catch((error: unknown) => console.warn('[MusicPlayer] sync profile work like failed:', error));
  }

  /** Resolves to whether the playlist took the change. */
  async function setLiked(like: PendingLike): Promise<boolean> {
    const playlistId = await getLikedPlaylistId();
    if (!playlistId) return false;
    pending.add(like);
    showLikeState();
    const saved = await succeeds(writePlaylist(playlistId, like));
    if (saved && !session.signal.aborted) {
      await Promise.all([contents.refreshPlaylistQueue(playlistId), mirrorLike(like)]);
    }
    pending.delete(like);
    showLikeState();
    return saved;
  }

  async function toggleTrackLike(track: Track | null) {
    if (!track) return 'error';
    const liked = !isInLikedQueue(list.all(), track);
    if (!(await setLiked({ track, liked }))) return 'error';
    return liked ? 'liked' : 'unliked';
  }

  return {
    toggleTrackLike,
    toggleLike: () => toggleTrackLike(session.state().track),
    async likeTrack(track) {
      if (isInLikedQueue(list.all(), track)) return 'already';
      return (await setLiked({ track, liked: true })) ? 'liked' : 'error';
    },
  } satisfies Partial<PlayerCommands>;
}
