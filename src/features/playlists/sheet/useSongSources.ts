/*
 * Gathers the songs that can be added to a playlist from the chosen source and maps them to one
 * candidate shape. Saved songs come in from the caller, while another playlist's songs are fetched
 * here, so the song load gets a null key for as long as saved music is chosen. The list of
 * playlists is loaded separately, and its failure leaves saved music usable.
 */
import { useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { errorStatus } from '@/services/api/replies';
import { librarySongKeyBase, vaultSongKeyBase } from '@/services/music/coverKeys';
import { getPlaylist, listMyPlaylists, type UserPlaylistSong } from '@/services/music/playlists';
import {
  ALL_SAVED_MUSIC_SOURCE,
  type PlaylistPickerCandidate,
  type SavedMusicOption,
} from '../model/pickerCandidates';
import { warn } from './usePlaylistEditor';

const candidateOfSaved = (song: SavedMusicOption): PlaylistPickerCandidate => ({
  ...song,
  cache_key_base: vaultSongKeyBase(song.id),
});

/**
 * The vault item's id has to replace the listed song's own id, so it stands after the spread.
 * Candidates from both sources then carry the same kind of id.
 */
const candidateOfListed = (song: UserPlaylistSong): PlaylistPickerCandidate => ({
  ...song,
  id: song.vault_item_id,
  cache_key_base: song.library_id
    ? librarySongKeyBase(song.library_id)
    : vaultSongKeyBase(song.vault_item_id),
});

/** The sources of songs for a playlist: all saved songs, or one of the user's other playlists. */
export function useSongSources(
  playlistId: string,
  savedMusic: readonly SavedMusicOption[],
  reloadSavedMusic?: () => Promise<void>,
) {
  const [chosenId, setSourceId] = useState<string | null>(null);
  // The state stays null until a source is picked, which lets `listFailure` tell the default from
  // a deliberate choice of saved music.
  const sourceId = chosenId ?? ALL_SAVED_MUSIC_SOURCE;
  const isSavedMusic = sourceId === ALL_SAVED_MUSIC_SOURCE;
  const playlists = useLatestLoad(playlistId, listMyPlaylists);
  const source = useLatestLoad(isSavedMusic ? null : sourceId, () => getPlaylist(sourceId));

  useEffect(() => {
    if (playlists.error) warn('加载来源歌单失败', playlists.error);
    if (source.error) warn('加载来源歌单曲目失败', source.error);
  }, [playlists.error, source.error]);

  // Its songs may be gone with it, so those that were read before can't be offered any more.
  const isSourceDeleted = errorStatus(source.error) === 404;
  // After an error other than 404, songs that were read earlier stay on offer.
  const sourceSongs = (!isSourceDeleted && source.data?.songs) || [];

  async function reloadSongs(): Promise<void> {
    if (isSavedMusic) await reloadSavedMusic?.();
    else await Promise.all([source.reload({ silent: true }), playlists.reload({ silent: true })]);
  }

  // Disappears as soon as a source is picked, even saved music. A failed song load takes
  // precedence over it.
  const listFailure =
    playlists.error && chosenId === null ? '来源歌单加载失败，可先从全部已入库歌曲添加' : '';
  return {
    sourceId,
    setSourceId,
    otherPlaylists: playlists.data?.filter(({ id }) => id !== playlistId) ?? [],
    loadingPlaylists: playlists.loading,
    songs: isSavedMusic ? savedMusic.map(candidateOfSaved) : sourceSongs.map(candidateOfListed),
    loadingSongs: source.loading,
    reloadSongs,
    failure: source.error ? '来源歌单曲目加载失败' : listFailure,
  };
}
