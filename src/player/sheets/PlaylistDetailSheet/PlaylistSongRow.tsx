/*
 * Renders one song as a list item with buttons to open, like and play it. The row holds no state:
 * whether it is liked comes from the parent, and the handlers are read from the ref at the moment
 * of the tap.
 */
import { memo, type RefObject } from 'react';
import { MusicCoverThumbnail } from '@/components/media/MusicCoverThumbnail/MusicCoverThumbnail';
import { HeartIcon, PlayTriangleIcon } from '@/components/media/markIcons';
import { twoDigits } from '@/lib/numbers';
import { librarySongKeyBase } from '@/services/music/coverKeys';
import type { Track } from '../../model/track';

/**
 * The row ignores what a handler returns, so each handler has to report its own failures.
 */
export type SongActions = Record<'open' | 'play' | 'toggleLike', (track: Track) => void>;

interface PlaylistSongRowProps {
  /**
   * Compared by identity in `memo`, so the parent should pass the same object while the song is
   * unchanged.
   */
  track: Track;
  /**
   * Counted from 1 within the whole playlist, not within the rendered rows.
   */
  position: number;
  /** Of all songs: only some of them are rendered. */
  count: number;
  /**
   * A boolean rather than the set of liked ids, so that a like renders only the rows whose value
   * flips.
   */
  liked: boolean;
  /** A ref, so that a long list doesn't render again with every change of the player. */
  actions: RefObject<SongActions>;
}

export const PlaylistSongRow = memo(function PlaylistSongRow({
  track,
  position,
  count,
  liked,
  actions,
}: PlaylistSongRowProps) {
  // Without audio, only the play button is disabled; the main button still calls `open`. The cover
  // needs an id, since its cache key is built from it.
  return (
    <li className="playlist-song" aria-posinset={position} aria-setsize={count}>
      <button type="button" className="playlist-song-main" onClick={() => actions.current.open(track)}>
        <span className="playlist-song-position">{twoDigits(position)}</span>
        <span className="playlist-song-cover">
          {track.id && (
            <MusicCoverThumbnail
              cacheKeyBase={librarySongKeyBase(track.id)}
              thumbnailSrc={track.coverThumbnail}
              originalSrc={track.coverImage}
              loading="lazy"
            />
          )}
        </span>
        <span className="playlist-song-text">
          <strong>{track.title}</strong>
          <small>{track.authorName || '匿名'}</small>
        </span>
      </button>
      <button
        type="button"
        className={`playlist-song-button${liked ? ' is-liked' : ''}`}
        aria-label={liked ? '取消喜欢' : '喜欢'}
        onClick={() => actions.current.toggleLike(track)}
      >
        <HeartIcon filled={liked} />
      </button>
      <button
        type="button"
        className="playlist-song-button is-play"
        aria-label="播放"
        disabled={!track.audioUrl}
        onClick={() => actions.current.play(track)}
      >
        <PlayTriangleIcon size={16} />
      </button>
    </li>
  );
});
