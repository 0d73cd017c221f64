/*
 * Lists the playlist's songs with buttons to play one, play them together, remove one or open the
 * picker. Songs come from the shared editor, so a removal shows up here once the editor has
 * applied it. Before playback, each song is converted to a player track with resolved image URLs.
 * Rows are rendered gradually as the list grows, but playing the playlist doesn't depend on how
 * many are shown.
 */
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useGrowingList } from '@/lib/react/useGrowingList';
import { errorText } from '@/services/api/errorText';
import { resolveAvatarUrl, resolveImageUrl } from '@/services/api/storageUrls';
import { librarySongKeyBase } from '@/services/music/coverKeys';
import type { UserPlaylist, UserPlaylistSong } from '@/services/music/playlists';
import { trackFromPlaylistSong } from '@/services/music/tracks/songRows';
import { useMusicPlayerControls } from '@/state/playerControls';
import { TrackSummary } from './TrackSummary';
import { type PlaylistEditor, UNNAMED_PLAYLIST, warn } from './usePlaylistEditor';

/**
 * The resolved URLs come after the spread so that they override the stored ones. An avatar that
 * resolves to undefined becomes null.
 */
const trackOf = (song: UserPlaylistSong) =>
  trackFromPlaylistSong({
    ...song,
    cover_image: resolveImageUrl(song.cover_image),
    cover_thumbnail: resolveImageUrl(song.cover_thumbnail),
    publisher_avatar: resolveAvatarUrl(song.publisher_avatar) ?? null,
  });

/**
 * A song with a library id uses the library's cover key, the same base as the prefetch requests.
 * Without one, the vault id is used: v7 gives music-player:v7.
 */
const keyBaseOf = ({ library_id, vault_item_id }: UserPlaylistSong): string =>
  library_id ? librarySongKeyBase(library_id) : `music-player:${vault_item_id}`;

/**
 * Playback failures are logged without a message in the sheet.
 */
const warnOfPlayback = (error: unknown) => warn('播放失败', error);

interface TrackListProps {
  playlist: UserPlaylist;
  editor: PlaylistEditor;
  onAdd: () => void;
}

/**
 * The songs are taken from the editor because it supplies an empty array while the playlist has
 * none.
 */
export function TrackList({ playlist, editor: { songs, removeSong }, onAdd }: TrackListProps) {
  const { play, playPlaylist } = useMusicPlayerControls();
  const { shown, endRef } = useGrowingList(songs);
  // Songs without audio keep their row, disabled, but are left out of the queue and the count.
  // Five songs with one lacking audio give a button for 4.
  const playable = songs.filter((song) => song.audio_url);
  // Handles the rejection itself, so the click handler can ignore the promise. The row stays if
  // the request fails, because the editor changes the list after success.
  const remove = (song: UserPlaylistSong) =>
    removeSong(song.vault_item_id).catch((error) => {
      warn('移出歌曲失败', error);
      showPassingTip(errorText(error, '移出歌曲失败，请重试'));
    });
  // Builds the queue from the complete playable list, including songs whose rows haven't been
  // rendered yet. The playlist id goes along, which lets the editor later rename, refresh or drop
  // that queue by id.
  const playAll = () =>
    playPlaylist(
      { id: playlist.id, name: playlist.name || UNNAMED_PLAYLIST, tracks: playable.map(trackOf) },
      0,
    );

  return (
    <>
      <button
        type="button"
        className="button button--primary pls-play-all"
        disabled={playable.length === 0}
        onClick={() => playAll().catch(warnOfPlayback)}
      >
        一键播放 {playable.length} 首
      </button>
      <h3 className="pls-heading">曲目列表</h3>
      <ul>
        {shown.map((song, index) => (
          <li key={song.vault_item_id} className="pls-row">
            <button
              type="button"
              className="pls-track"
              disabled={!song.audio_url}
              onClick={() => play(trackOf(song)).catch(warnOfPlayback)}
            >
              <TrackSummary
                index={index}
                song={{ ...song, cache_key_base: keyBaseOf(song) }}
                isAvailable={Boolean(song.audio_url)}
              />
            </button>
            <button
              type="button"
              className="icon-button pls-remove"
              aria-label="移出歌单"
              onClick={() => remove(song)}
            >
              ✕
            </button>
          </li>
        ))}
      </ul>
      <div ref={endRef} />
      <button type="button" className="pls-add" data-large={songs.length === 0} onClick={onAdd}>
        <span aria-hidden="true">+</span>
        添加歌曲
      </button>
    </>
  );
}
