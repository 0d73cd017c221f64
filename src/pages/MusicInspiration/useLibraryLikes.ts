import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { succeeds } from '@/lib/async/succeeds';
import { useLatest } from '@/lib/react/useLatest';
import { setMusicLibraryLike } from '@/services/music/musicLibrary';
import {
  addSongsToPlaylist,
  getPlaylist,
  listMyPlaylists,
  removeSongFromPlaylist,
} from '@/services/music/playlists';
import { setWorkInteraction } from '@/services/works/workInteractions';
import { useMusicPlayerControls } from '@/state/playerControls';

const writePlaylist = (playlistId: string, songId: string, liked: boolean): Promise<unknown> =>
  liked ? addSongsToPlaylist(playlistId, [songId]) : removeSongFromPlaylist(playlistId, songId);

/** A like is an entry of the liked playlist and a count in the library: both change, or neither. */
async function saveLike(playlistId: string, songId: string, liked: boolean): Promise<void> {
  await writePlaylist(playlistId, songId, liked);
  try {
    await setMusicLibraryLike(songId, liked);
  } catch (error) {
    await succeeds(writePlaylist(playlistId, songId, !liked));
    throw error;
  }
  setWorkInteraction({
    interactionType: 'like',
    targetType: 'music_library',
    targetId: songId,
    enabled: liked,
  }).catch((error: unknown) => console.warn('[Inspiration] sync profile work like failed:', error));
}

/** The user's liked songs, by vault and library ids: read from the server, and followed in the player. */
export function useLibraryLikes(showToast: (text: string) => void) {
  const { t } = useTranslation('inspiration');
  const { queues, refreshPlaylistQueue } = useMusicPlayerControls();
  const [likedIds, setLikedIds] = useState<ReadonlySet<string>>(new Set());
  const playlistId = useRef<string | null>(null);

  async function readLikedIds(id: string): Promise<ReadonlySet<string>> {
    const { songs = [] } = await getPlaylist(id);
    const ids = new Set(songs.flatMap((song) => [song.vault_item_id, song.library_id ?? song.vault_item_id]));
    setLikedIds(ids);
    return ids;
  }

  /** Null when the account has none. */
  async function loadLikedPlaylist() {
    const liked = (await listMyPlaylists()).find(({ kind }) => kind === 'liked');
    if (!liked) return null;
    playlistId.current = liked.id;
    return { id: liked.id, songIds: await readLikedIds(liked.id) };
  }

  const loadAtMount = useLatest(loadLikedPlaylist);
  useEffect(() => {
    void succeeds(loadAtMount.current());
  }, [loadAtMount]);

  const likedQueue = queues.find(({ kind }) => kind === 'liked');
  const queueHadTracks = useRef(false);
  useEffect(() => {
    if (!likedQueue) return;
    const { id, tracks } = likedQueue;
    if (id) playlistId.current = id;
    // The player lists the queue before it has loaded its tracks.
    if (tracks.length > 0 || queueHadTracks.current) {
      setLikedIds(new Set(tracks.flatMap((track) => [track.id, track.libraryId ?? track.id])));
    }
    queueHadTracks.current = tracks.length > 0;
  }, [likedQueue]);

  function showLike(songId: string, liked: boolean): void {
    setLikedIds((ids) => new Set(liked ? [...ids, songId] : [...ids].filter((id) => id !== songId)));
  }

  async function changeLike(id: string, songId: string, liked: boolean): Promise<void> {
    showLike(songId, liked);
    try {
      await saveLike(id, songId, liked);
    } catch (error) {
      showLike(songId, !liked);
      throw error;
    }
    showToast(t(liked ? 'toastLikeAdded' : 'toastLikeRemoved'));
    void refreshPlaylistQueue(id);
    await succeeds(readLikedIds(id));
  }

  /** Resolves to whether the change was saved. */
  async function toggleLibraryLike(songId: string, isShownLiked: boolean): Promise<boolean> {
    try {
      const playlist = playlistId.current
        ? { id: playlistId.current, songIds: null }
        : await loadLikedPlaylist();
      if (!playlist) {
        showToast(t('toastLikedPlaylistLoadFailed'));
        return false;
      }
      await changeLike(playlist.id, songId, !(isShownLiked || playlist.songIds?.has(songId)));
      return true;
    } catch {
      showToast(t('toastActionRetryLater'));
      return false;
    }
  }

  return { likedIds, toggleLibraryLike };
}
