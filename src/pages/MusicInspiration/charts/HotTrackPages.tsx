import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { MusicCoverThumbnail } from '@/components/media/MusicCoverThumbnail/MusicCoverThumbnail';
import { HeartIcon, PlayTriangleIcon } from '@/components/media/markIcons';
import { useCarousel } from '@/lib/gestures/useCarousel';
import { twoDigits } from '@/lib/numbers';
import { useLatest } from '@/lib/react/useLatest';
import { librarySongKeyBase } from '@/services/music/coverKeys';
import type { CachedList } from '../useCachedList';
import { type ChartSong, chartRowFields } from './chartItems';
import './HotTrackPages.css';

const PAGE_SIZE = 15;
const STAGGER_MS = 40;
const SWIPE = { thresholdPx: 52, inclusive: false, dominance: 1.2 };

interface SongActions {
  likedIds: ReadonlySet<string>;
  onOpen: (song: ChartSong) => void;
  onPlay: (song: ChartSong) => void;
  onToggleLike: (songId: string, isLiked: boolean) => void;
}

function TrackRow({ song, position, ...actions }: SongActions & { song: ChartSong; position: number }) {
  const { t } = useTranslation('inspiration');
  const { title, publisher, coverUrl } = chartRowFields(song);
  const isLiked = actions.likedIds.has(song.id);

  return (
    <li
      className="insp-track insp-fade-in"
      data-card-id={song.id}
      style={{ animationDelay: `${(position % PAGE_SIZE) * STAGGER_MS}ms` }}
    >
      <button type="button" className="insp-track-main" onClick={() => actions.onOpen(song)}>
        <span className={position < 3 ? 'insp-track-rank is-top' : 'insp-track-rank'}>
          {twoDigits(position + 1)}
        </span>
        <span className="insp-cover">
          <MusicCoverThumbnail
            cacheKeyBase={librarySongKeyBase(song.id)}
            thumbnailSrc={song.cover_thumbnail_url}
            originalSrc={song.cover_image_url || coverUrl}
          />
        </span>
        <span className="insp-track-texts">
          <span className="insp-one-line">{title}</span>
          <small className="insp-one-line">{publisher}</small>
        </span>
      </button>
      <button
        type="button"
        className="icon-button insp-track-like"
        aria-label={t('likeSongLabel', { title })}
        aria-pressed={isLiked}
        onClick={() => actions.onToggleLike(song.id, isLiked)}
      >
        <HeartIcon filled={isLiked} />
      </button>
      <button
        type="button"
        className="icon-button insp-track-play"
        aria-label={t('playSongLabel', { title })}
        onClick={() => actions.onPlay(song)}
      >
        <PlayTriangleIcon size={13} />
      </button>
    </li>
  );
}

interface HotTrackPagesProps extends SongActions {
  chart: CachedList<ChartSong>;
  initialPage: number;
  onPage: (page: number) => void;
}

export function HotTrackPages({ chart, initialPage, onPage, ...actions }: HotTrackPagesProps) {
  const { items: songs, hasFailed, reload } = chart;
  const { t } = useTranslation('inspiration');
  const pageCount = Math.ceil((songs?.length ?? 0) / PAGE_SIZE);
  const {
    index: page,
    hasPrevious,
    hasNext,
    step,
    swipeProps,
  } = useCarousel({ count: pageCount, swipe: SWIPE, initialIndex: initialPage });
  const latestOnPage = useLatest(onPage);
  useEffect(() => {
    if (pageCount > 0) latestOnPage.current(page);
  }, [page, pageCount, latestOnPage]);
  if (!songs && hasFailed) return <LoadFailed small onRetry={reload} />;
  if (!songs?.length) return <p className="insp-notice">{t(songs ? 'emptyLibrary' : 'loadingText')}</p>;

  const first = page * PAGE_SIZE;
  return (
    <>
      <ol className="insp-tracks" {...(pageCount > 1 && swipeProps)}>
        {songs.slice(first, first + PAGE_SIZE).map((song, index) => (
          <TrackRow key={song.id} song={song} position={first + index} {...actions} />
        ))}
      </ol>
      {pageCount > 1 && (
        <nav className="insp-pager" aria-label={t('hotTrackPaginationLabel')}>
          <button
            type="button"
            className="icon-button"
            aria-label={t('hotTrackPrevPage')}
            disabled={!hasPrevious}
            onClick={() => step(-1)}
          >
            ‹
          </button>
          <span aria-live="polite">{t('hotTrackPageStatus', { page: page + 1, total: pageCount })}</span>
          <button
            type="button"
            className="icon-button"
            aria-label={t('hotTrackNextPage')}
            disabled={!hasNext}
            onClick={() => step(1)}
          >
            ›
          </button>
        </nav>
      )}
    </>
  );
}
