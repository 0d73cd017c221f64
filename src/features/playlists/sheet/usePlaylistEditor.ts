import { useEffect, useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { listenerList } from '@/lib/async/listeners';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { errorText } from '@/services/api/errorText';
import { ignoreMissing, repeatIfCut } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { prefetchThumbnails } from '@/services/media/thumbnailCache/prefetch';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import {
  addSongsToPlaylist,
  deletePlaylist,
  findAddedSongs,
  getPlaylist,
  notifyPlaylistChange,
  peekPlaylistCache,
  removeSongFromPlaylist,
  type UserPlaylist,
  type UserPlaylistSong,
  updatePlaylist,
} from '@/services/music/playlists';
import { setWorkInteraction } from '@/services/works/workInteractions';
import { useMusicPlayerControls } from '@/state/playerControls';
import { playlistThumbnailRequests } from '../playlistTracks';

export const UNNAMED_PLAYLIST = '未命名歌单';
const NO_SONGS: UserPlaylistSong[] = [];

/**
 * Announces the id of each deleted playlist, because its sheet may have been closed and reopened
 * during the request.
 */
const deletions = listenerList<string>();

export const warn = (message: string, error: unknown): void =>
  console.warn(`[PlaylistSheet] ${message}`, error);

/** Songs in the liked playlist also get a like in the library. */
function likeSongs(songs: readonly UserPlaylistSong[]): void {
  for (const { library_id: targetId } of songs) {
    if (!targetId) continue;
    setWorkInteraction({
      interactionType: 'like',
      targetType: 'music_library',
      targetId,
      enabled: true,
    }).catch((error) => warn('sync liked playlist add failed:', error));
  }
}

export type PlaylistEditor = ReturnType<typeof usePlaylistEditor>;

/**
 * One of the user's playlists, and the functions that change it. A cached copy shows until the
 * server has answered.
 */
export function usePlaylistEditor(id: string, onDeleted: () => void) {
  const { updateQueueName, refreshPlaylistQueue, dropPlaylist } = useMusicPlayerControls();
  const [cached] = useState(() => peekPlaylistCache(id));
  const load = useLatestLoad(id, () => getPlaylist(id));
  const [deleteError, setDeleteError] = useState('');
  const deletion = useSubmission(setDeleteError, (error) => errorText(error, '删除失败'));
  const onDeletedNow = useLatest(onDeleted);
  const playlist = load.data ?? cached;
  const songs = playlist?.songs ?? NO_SONGS;

  useEffect(() => {
    if (load.error) warn('加载歌单详情失败', load.error);
    if (errorStatus(load.error) !== 404) return;
    showPassingTip('这个歌单已在别处删除');
    dropPlaylist(id);
    notifyPlaylistChange();
    deletions.notify(id);
  }, [load.error, id, dropPlaylist]);

  const { reload } = load;
  // Another device may have changed it meanwhile.
  useEffect(() => onWake(['visible'], () => void reload({ silent: true })), [reload]);

  useEffect(
    () => deletions.subscribe((deletedId) => deletedId === id && onDeletedNow.current()),
    [id, onDeletedNow],
  );

  useEffect(() => {
    void prefetchThumbnails(playlistThumbnailRequests(songs), { priority: 'visible' });
  }, [songs]);

  function applyChange(change: (playlist: UserPlaylist) => Partial<UserPlaylist>): void {
    load.setData((current = cached) => current && { ...current, ...change(current) });
    // Replaces a running load, whose answer may be older than the change.
    void reload({ silent: true });
  }

  /** The reload tells whether the change has failed because another device has deleted the playlist. */
  function reloadAndRethrow(error: unknown): never {
    void reload({ silent: true });
    throw error;
  }

  return {
    playlist,
    songs,
    error: deleteError || (load.error && !playlist ? errorText(load.error, '加载失败') : ''),

    retry() {
      setDeleteError('');
      void load.reload();
    },

    /** For a change that must not replace what another device has saved while the sheet was open. */
    refresh() {
      invalidateMusicLibraryCache();
      void reload({ silent: true });
    },

    /** An empty name changes nothing. */
    async rename(name: string) {
      if (!name) return;
      await updatePlaylist(id, { name }).catch(reloadAndRethrow);
      updateQueueName(id, name);
      applyChange(() => ({ name }));
    },

    async setCover(url: string, imageId: string) {
      await updatePlaylist(id, {
        cover_url: url,
        cover_image_source_type: 'generated',
        cover_image_id: imageId,
      }).catch(reloadAndRethrow);
      applyChange(() => ({ cover_url: url }));
    },

    async addSongs(ids: readonly string[]) {
      const { songs } = await addSongsToPlaylist(id, ids).catch(async (error) => {
        // An earlier attempt may have added the songs although its answer was lost.
        const songs = await findAddedSongs(id, ids).catch(() => null);
        if (!songs) return reloadAndRethrow(error);
        return { songs };
      });
      applyChange(() => ({ songs, song_count: songs.length }));
      void refreshPlaylistQueue(id);
      if (playlist?.kind === 'liked') likeSongs(songs.filter((song) => ids.includes(song.vault_item_id)));
    },

    async removeSong(songId: string) {
      await repeatIfCut(() => removeSongFromPlaylist(id, songId)).catch(ignoreMissing);
      applyChange((current) => ({ songs: current.songs?.filter((song) => song.vault_item_id !== songId) }));
      void refreshPlaylistQueue(id);
    },

    isDeleting: deletion.isSubmitting,

    remove: () =>
      deletion.submit(async () => {
        await deletePlaylist(id);
        dropPlaylist(id);
        deletions.notify(id);
      }),
  };
}
