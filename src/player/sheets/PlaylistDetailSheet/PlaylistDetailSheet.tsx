/*
 * Shows a playlist with its header, the play and favorite buttons and the song list, either in its
 * own drawer or embedded in the caller's. The summary is available at once and fills the header
 * until `usePlaylistDetail` delivers the songs, which are then converted to player tracks. Taps on
 * the rows come back here through the `songActions` ref and go to the player, the caller or the
 * likes.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BookmarkIcon, PlayTriangleIcon } from '@/components/media/markIcons';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { useLatest } from '@/lib/react/useLatest';
import { recordPlaylistPlay } from '@/services/music/playlists';
import { playlistSongToTrack } from '@/services/music/tracks/songRows';
import { useMusicPlayerControls } from '@/state/playerControls';
import { type SongDetail, songDetailFromTrack } from '../../model/songDetail';
import type { Track } from '../../model/track';
import { MusicDetailDrawer } from '../MusicDetailDrawer/MusicDetailDrawer';
import { PlaylistHeader } from './PlaylistHeader';
import type { SongActions } from './PlaylistSongRow';
import { PlaylistSongs } from './PlaylistSongs';
import { formatFavoriteCount, type PlaylistSource, summaryOf, UNNAMED_PLAYLIST } from './playlistSource';
import { usePlaylistDetail } from './usePlaylistDetail';
import { usePlaylistFavorite } from './usePlaylistFavorite';
import { type SongLikeProps, useSongLikes } from './useSongLikes';
import './PlaylistDetailSheet.css';

interface PlaylistContentProps extends SongLikeProps {
  source: PlaylistSource;
  /** Without it, a tap on a row plays the song. */
  onSongClick?: (song: SongDetail, coverUrl: string | null) => void;
  /** Without it, the sheet shows its own toasts. */
  showToast?: (message: string) => void;
  onFavoriteChange?: (favorited: boolean, count: number) => void;
}

export interface PlaylistDetailSheetProps extends PlaylistContentProps {
  onClose: () => void;
  /** Renders only the content, for a `MusicDetailDrawer` of the caller. */
  embedded?: boolean;
}

/**
 * `onClose` goes only to the sheet's own drawer, so an embedded sheet doesn't call it.
 */
export function PlaylistDetailSheet({ onClose, embedded = false, ...props }: PlaylistDetailSheetProps) {
  const { id, name } = summaryOf(props.source);
  // The key remounts the content for another playlist. That is required, because
  // `usePlaylistDetail` reads its cached copy once per mount and would otherwise show the former
  // playlist's songs. The kind is part of the key, so a work and a library playlist with equal ids
  // stay apart.
  const content = <PlaylistContent key={`${props.source.kind}:${id}`} {...props} />;
  if (embedded) return content;
  return (
    <MusicDetailDrawer open onClose={onClose} ariaLabel={name || '歌单详情'} handleLabel="调整歌单详情高度">
      {content}
    </MusicDetailDrawer>
  );
}

function PlaylistContent({ source, onSongClick, onFavoriteChange, ...props }: PlaylistContentProps) {
  const { t } = useTranslation('inspiration');
  const { play, playPlaylist } = useMusicPlayerControls();
  const { tip, showTip } = useTip();
  const showToast = props.showToast ?? showTip;
  const showFailure = () => showToast(t('toastActionFailed'));

  const summary = summaryOf(source);
  const { detail, loading, error, reload, ensureDetail } = usePlaylistDetail(source);
  // Until the detail is there, the summary stands in. For a work, its counts are placeholders of
  // 0.
  const playlist = detail ?? summary;
  const favorite = usePlaylistFavorite({ source, playlist, ensureDetail, showToast, onFavoriteChange });
  const { likedIds, toggleLike } = useSongLikes(props);
  // Keeps the track objects the same between renders; the memoized rows would all render again if
  // they were rebuilt each time.
  const tracks = useMemo(
    () => detail?.songs.map((song) => playlistSongToTrack(song, detail)) ?? [],
    [detail],
  );
  // Songs without audio stay visible in the list but are left out of the queue. With 12 songs of
  // which 9 have audio, the button shows 9 and plays those. If none has audio, it shows the
  // playlist's `song_count` and is disabled.
  const playable = tracks.filter((track) => track.audioUrl);

  function playAll(): void {
    playPlaylist({ id: playlist.id, name: playlist.name || UNNAMED_PLAYLIST, tracks: playable }, 0).catch(
      showFailure,
    );
    // Only library playlists have their plays recorded. The call isn't awaited, so playback
    // doesn't depend on it.
    if (source.kind === 'published') void recordPlaylistPlay(summary.id);
    showToast(t('toastNowPlaying'));
  }

  function playSong(track: Track): void {
    if (track.audioUrl) play(track).catch(showFailure);
  }

  // The rows get this ref instead of the functions, so new closures in a render don't make them
  // render again, and a tap still reaches the latest ones.
  const songActions = useLatest<SongActions>({
    play: playSong,
    // With `onSongClick`, a song without audio can be opened too; without it, a tap on such a song
    // does nothing.
    open: (track) =>
      onSongClick ? onSongClick(songDetailFromTrack(track), track.coverImage ?? null) : playSong(track),
    // A falsy result from `toggleLike` means failure and shows the toast.
    toggleLike: async (track) => (await toggleLike(track)) || showFailure(),
  });

  // False once there are songs, which is what lets the list render. After a failed load without
  // songs, the empty text is set but held back, so that only the error shows. If cached songs
  // exist, the error appears above them.
  const notice = loading ? t('loadingText') : tracks.length === 0 && t('emptyLibrary');
  // Keeps the cached covers of the two kinds apart. The key below uses the summary's id, as the
  // detail of a work may carry the id of the owner's playlist instead.
  const coverOwner = source.kind === 'work' ? 'profile-work' : 'published-playlist';

  return (
    <div className="playlist-sheet">
      <PlaylistHeader playlist={playlist} coverKey={`${coverOwner}:${summary.id}:cover`} />

      <div className="playlist-sheet-actions">
        <button
          type="button"
          className="music-sheet-button is-primary"
          disabled={playable.length === 0}
          onClick={playAll}
        >
          <PlayTriangleIcon size={15} />
          {t('btnPlayAll')} · {t('trackCountBadge', { count: playable.length || playlist.song_count || 0 })}
        </button>
        <button
          type="button"
          className={`music-sheet-button${favorite.favorited ? ' is-active' : ''}`}
          aria-pressed={favorite.favorited}
          disabled={favorite.busy}
          onClick={favorite.toggle}
        >
          <BookmarkIcon filled={favorite.favorited} size={16} />
          {favorite.favorited ? '已收藏' : '收藏/推荐'} · {formatFavoriteCount(favorite.count)}
        </button>
      </div>

      <h3 className="playlist-sheet-heading">{t('trackListHeader')}</h3>
      {error && <LoadFailed small text={error} onRetry={reload} />}
      {notice ? (
        !error && (
          <p className="playlist-sheet-notice" role="status">
            {notice}
          </p>
        )
      ) : (
        <PlaylistSongs tracks={tracks} likedIds={likedIds} actions={songActions} />
      )}
      {tip}
    </div>
  );
}
