/*
 * Renders just the visible slice of a playlist's songs, while the spacer style makes up for the
 * rows left out. The list has to sit inside a `MusicDetailDrawer`, whose content element is looked
 * up by class name as the scrolling area.
 */
import { type CSSProperties, type RefObject, useCallback, useRef } from 'react';
import { useVisibleRows } from '@/lib/react/useVisibleRows';
import type { Track } from '../../model/track';
import { PlaylistSongRow, type SongActions } from './PlaylistSongRow';

/** Must match the style sheet. */
const ROW_PX = 47;

interface PlaylistSongsProps {
  tracks: readonly Track[];
  likedIds: ReadonlySet<string>;
  actions: RefObject<SongActions>;
}

export function PlaylistSongs({ tracks, likedIds, actions }: PlaylistSongsProps) {
  const list = useRef<HTMLOListElement>(null);
  const drawer = useRef<HTMLElement>(null);
  // Stable, so React calls it on mounting and unmounting and not at each render. It fills both
  // refs before effects run.
  const attach = useCallback((element: HTMLOListElement | null) => {
    list.current = element;
    drawer.current = element?.closest<HTMLElement>('.music-detail-drawer-content') ?? null;
  }, []);
  const { start, end, spacerStyle } = useVisibleRows(drawer, tracks.length, ROW_PX, { list });

  // Sized for the highest position: 120 songs give 3ch, whichever rows are rendered.
  const positionWidth = `${String(tracks.length).length}ch`;

  return (
    <ol
      ref={attach}
      className="playlist-sheet-songs"
      style={{ ...spacerStyle, '--position-width': positionWidth } as CSSProperties}
    >
      {tracks.slice(start, end).map((track, offset) => (
        <PlaylistSongRow
          key={track.id || start + offset}
          track={track}
          position={start + offset + 1}
          count={tracks.length}
          liked={likedIds.has(track.id)}
          actions={actions}
        />
      ))}
    </ol>
  );
}
