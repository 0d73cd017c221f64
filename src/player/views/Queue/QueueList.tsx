import { useLayoutEffect, useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useVisibleRows } from '@/lib/react/useVisibleRows';
import { TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import { useMusicPlayerControls } from '@/state/playerControls';
import { isSameTrack } from '../../model/identity';
import type { Track } from '../../model/track';
import { type Surface, usePlayerView } from '../viewContext';
import { QueueTabs } from './QueueTabs';
import { FullListRow, PanelListRow } from './rows';
import './Queue.css';

/** The row heights must match the style sheet. */
const LOOKS = {
  panel: { scroll: 'gmp-list-scroll', empty: 'gmp-list-empty', Row: PanelListRow, rowPx: 36 },
  full: { scroll: 'gmp-full-list-scroll', empty: 'gmp-full-empty', Row: FullListRow, rowPx: 58 },
};

interface QueueListProps {
  surface: Surface;
  /** The height of a resizable view. When it changes, the current row is scrolled back into view. */
  height?: number;
  onOpenDetail?: (track: Track) => void;
}

/** The queue tabs, and the rows of the viewed queue below them. */
export function QueueList(props: QueueListProps) {
  const { viewedQueue } = usePlayerView();
  return (
    <>
      <QueueTabs surface={props.surface} />
      {viewedQueue.tracks.length > 0 ? (
        <QueueRows key={viewedQueue.id} {...props} />
      ) : (
        <EmptyQueue surface={props.surface} />
      )}
    </>
  );
}

function QueueRows({ surface, height, onOpenDetail }: QueueListProps) {
  const { activeQueueId, queueIndex, playing, playAt, likeTrack, removeFromTrial } = useMusicPlayerControls();
  const { track: shown, queues, viewedQueue } = usePlayerView();
  const { tracks } = viewedQueue;
  const { scroll, Row, rowPx } = LOOKS[surface];
  const scroller = useRef<HTMLDivElement>(null);
  // A song that was removed from the list keeps playing, and then no row is the current one.
  const isListed = viewedQueue.id === activeQueueId && isSameTrack(tracks[queueIndex], shown);
  const currentIndex = isListed ? queueIndex : -1;

  const likedTracks = queues.find(({ kind }) => kind === 'liked')?.tracks;
  const likedIds = useMemo(
    () => new Set(likedTracks?.flatMap(({ id, libraryId }) => [id, libraryId ?? id])),
    [likedTracks],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: the count and height may hide the row.
  useLayoutEffect(() => {
    const list = scroller.current;
    if (!list || currentIndex < 0) return;
    const rowsAbove = list.clientHeight >= rowPx ? 1 : 0;
    list.scrollTop = (currentIndex - rowsAbove) * rowPx;
  }, [currentIndex, rowPx, tracks.length, height]);

  const { start, end, spacerStyle } = useVisibleRows(scroller, tracks.length, rowPx, {
    firstRow: Math.max(0, currentIndex - 1),
  });

  return (
    <div ref={scroller} className={scroll}>
      <ul style={spacerStyle}>
        {tracks.slice(start, end).map((track, offset) => (
          <Row
            key={track.id}
            track={track}
            index={start + offset}
            isCurrent={start + offset === currentIndex}
            isPlaying={playing && start + offset === currentIndex}
            isAudition={viewedQueue.id === TRIAL_QUEUE_ID}
            isLiked={likedIds.has(track.id) || likedIds.has(track.libraryId ?? track.id)}
            onPlay={playAt}
            onLike={likeTrack}
            onRemove={removeFromTrial}
            onOpenDetail={onOpenDetail}
          />
        ))}
      </ul>
    </div>
  );
}

function EmptyQueue({ surface }: { surface: Surface }) {
  const { t } = useTranslation('common');
  const { loadingQueueIds, unreadQueueIds, selectQueue } = useMusicPlayerControls();
  const { viewedQueue, leaveFor } = usePlayerView();
  const isLoading = loadingQueueIds.includes(viewedQueue.id);
  const fillsByListening = viewedQueue.kind === 'trial' || viewedQueue.kind === 'liked';

  if (!isLoading && unreadQueueIds.includes(viewedQueue.id)) {
    return (
      <div className={LOOKS[surface].empty}>
        <LoadFailed small onRetry={() => selectQueue(viewedQueue.id)} />
      </div>
    );
  }
  return (
    <div className={LOOKS[surface].empty}>
      <p>{t(isLoading ? 'player.loading' : 'player.empty_playlist')}</p>
      {!isLoading && fillsByListening && (
        <button type="button" className="gmp-empty-cta" onClick={() => leaveFor('/music-mv')}>
          {t('player.go_inspiration')}
        </button>
      )}
    </div>
  );
}
