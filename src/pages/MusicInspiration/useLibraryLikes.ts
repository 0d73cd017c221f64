/*
 * Keeps the set of liked song ids that the page shows, and saves each tap. Saved ids come from the
 * liked playlist on the server at mount, and from the player's liked queue when that changes. Taps
 * that are still being saved are laid over them, so a like shows at once. A toggle waits for the
 * previous save of the same song, then writes the playlist and the library, and reads the playlist
 * again. The playlist's id sits in a ref that the load, the queue effect and the saves share.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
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
    // Takes the playlist write back. The library's error is thrown even when that works, so the
    // caller reports the save as failed.
    await succeeds(writePlaylist(playlistId, songId, !liked));
    throw error;
  }
  // Not awaited: a failure here is only logged, and the like stays saved.
  setWorkInteraction({
    interactionType: 'like',
    targetType: 'music_library',
    targetId: songId,
    enabled: liked,
  }).catch((error: unknown) => console.warn('[Inspiration] sync profile work like failed:', error));
}

const withMark = (ids: ReadonlySet<string>, songId: string, liked: boolean): ReadonlySet<string> =>
  new Set(liked ? [...ids, songId] : [...ids].filter((id) => id !== songId));

/** The user's liked songs, by vault and library ids: read from the server, and followed in the player. */
export function useLibraryLikes(showToast: (text: string) => void) {
  const { t } = useTranslation('inspiration');
  const { queues, refreshPlaylistQueue } = useMusicPlayerControls();
  const [savedIds, setSavedIds] = useState<ReadonlySet<string>>(new Set());
  /** What the user has tapped and the server hasn't confirmed yet. */
  const [unsaved, setUnsaved] = useState<ReadonlyMap<string, boolean>>(new Map());
  const lastSaves = useRef(new Map<string, Promise<boolean>>());
  const playlistId = useRef<string | null>(null);

  async function readLikedIds(id: string): Promise<ReadonlySet<string>> {
    const { songs = [] } = await getPlaylist(id);
    // Each song goes in under both ids, so either one finds it. Without a library id the vault id
    // is given twice, and the set keeps one.
    const ids = new Set(songs.flatMap((song) => [song.vault_item_id, song.library_id ?? song.vault_item_id]));
    setSavedIds(ids);
    return ids;
  }

  /** Null when the account has none. */
  async function loadLikedPlaylist() {
    const liked = (await listMyPlaylists()).find(({ kind }) => kind === 'liked');
    if (!liked) return null;
    playlistId.current = liked.id;
    return { id: liked.id, songIds: await readLikedIds(liked.id) };
  }

  // The ref keeps a function that is new on each render out of the effect's dependencies.
  const loadAtMount = useLatest(loadLikedPlaylist);
  useEffect(() => {
    void succeeds(loadAtMount.current());
  }, [loadAtMount]);

  const likedQueue = queues.find(({ kind }) => kind === 'liked');
  // Tells an emptied queue from one that hasn't loaded. An empty list counts only right after one
  // with tracks, so removing the last song clears the ids, while an empty queue at the start
  // leaves those from the server.
  const queueHadTracks = useRef(false);
  useEffect(() => {
    if (!likedQueue) return;
    const { id, tracks } = likedQueue;
    if (id) playlistId.current = id;
    // The player lists the queue before it has loaded its tracks.
    if (tracks.length > 0 || queueHadTracks.current) {
      setSavedIds(new Set(tracks.flatMap((track) => [track.id, track.libraryId ?? track.id])));
    }
    queueHadTracks.current = tracks.length > 0;
  }, [likedQueue]);

  async function save(songId: string, liked: boolean): Promise<boolean> {
    try {
      const playlist = playlistId.current ? { id: playlistId.current } : await loadLikedPlaylist();
      if (!playlist) {
        showToast(t('toastLikedPlaylistLoadFailed'));
        return false;
      }
      const { id } = playlist;
      // Only a playlist loaded just now brings its songs along. If it already has the wanted
      // state, nothing is written; with a known id the write goes out unchecked.
      if ('songIds' in playlist && playlist.songIds.has(songId) === liked) return true;
      await saveLike(id, songId, liked);
      // Marks the song before the playlist is read again, so the like survives a failed read once
      // its unsaved mark is gone.
      setSavedIds((ids) => withMark(ids, songId, liked));
      showToast(t(liked ? 'toastLikeAdded' : 'toastLikeRemoved'));
      void refreshPlaylistQueue(id);
      await succeeds(readLikedIds(id));
      return true;
    } catch {
      showToast(t('toastActionRetryLater'));
      return false;
    }
  }

  /** Resolves to whether the change was saved. Those of one song are sent in order, so that the last tap wins. */
  async function toggleLibraryLike(songId: string, isShownLiked: boolean): Promise<boolean> {
    const liked = !isShownLiked;
    const before = lastSaves.current.get(songId);
    const saved = (async () => {
      // A failed save resolves to false instead of rejecting, so it doesn't keep the next one from
      // being sent.
      await before;
      return save(songId, liked);
    })();
    lastSaves.current.set(songId, saved);
    setUnsaved((likes) => new Map(likes).set(songId, liked));
    const isSaved = await saved;
    // Only the newest save of a song clears its mark. After a like and a quick unlike, the like
    // finishes first, finds another promise here and leaves the pending unlike shown.
    if (lastSaves.current.get(songId) === saved) {
      lastSaves.current.delete(songId);
      setUnsaved((likes) => new Map([...likes].filter(([id]) => id !== songId)));
    }
    return isSaved;
  }

  // Unsaved taps win over saved ids: with A saved, A tapped off and B tapped on, the result is
  // just B.
  const likedIds = useMemo(
    () => [...unsaved].reduce((ids, [songId, liked]) => withMark(ids, songId, liked), savedIds),
    [savedIds, unsaved],
  );
  return { likedIds, toggleLibraryLike };
}
