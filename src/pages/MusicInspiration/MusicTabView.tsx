import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useScrollMemory } from '@/features/works/useScrollMemory';
import { userStore } from '@/lib/state/userStore';
import type { PlaylistSummary } from '@/services/music/playlists';
import { useAuth } from '@/state/auth';
import { useMusicPlayerControls } from '@/state/playerControls';
import { AdCarousel } from './AdCarousel';
import { type ChartSong, chartSongToTrack } from './charts/chartItems';
import { FeaturedPlaylists } from './charts/FeaturedPlaylists';
import { Hot30Button } from './charts/Hot30Button';
import { HotTrackPages } from './charts/HotTrackPages';
import { useMusicCharts } from './charts/useMusicCharts';
import './MusicTabView.css';

const NO_SONGS: ChartSong[] = [];
const ANY_SONG = [{ id: '' }];

const CHART_TABS = [
  { chart: 'hot', label: 'subTabHot' },
  { chart: 'weekly', label: 'subTabWeekly' },
  { chart: 'overall', label: 'subTabOverall' },
] as const;

type Chart = (typeof CHART_TABS)[number]['chart'];

/** Where the user has left the charts, for as long as the app runs. */
const places = userStore(() => ({ chart: 'hot' as Chart, page: 0, songCount: 0 }));

interface MusicTabViewProps {
  likedIds: ReadonlySet<string>;
  onToggleLike: (songId: string, isLiked: boolean) => void;
  onSongClick: (song: ChartSong) => void;
  onPlaylistClick: (playlist: PlaylistSummary) => void;
  showToast: (text: string) => void;
}

function SectionHeading({
  title,
  english,
  children,
}: {
  title: string;
  english: string;
  children?: ReactNode;
}) {
  return (
    <div className="insp-section-heading">
      <h2>{title}</h2>
      <span className="insp-section-english">{english}</span>
      {children}
    </div>
  );
}

export function MusicTabView({
  likedIds,
  onToggleLike,
  onSongClick,
  onPlaylistClick,
  showToast,
}: MusicTabViewProps) {
  const { t } = useTranslation('inspiration');
  const { play } = useMusicPlayerControls();
  const { playlists, songs } = useMusicCharts();
  const userId = useAuth().user?.id ?? '';
  const place = places(userId);
  const tab = useStore(place, ({ chart }) => chart);
  const [tabTaps, setTabTaps] = useState(0);
  const { items = NO_SONGS } = songs[tab];
  // The place is restored on return, and not once more when a chart arrives after a tap on its tab.
  const scroll = useScrollMemory(`${userId}:music`, tabTaps > 0 ? ANY_SONG : items);

  function selectTab(chart: Chart): void {
    place.setState({ chart, page: 0 });
    setTabTaps(tabTaps + 1);
  }

  /** A chart of another length starts at the first page. */
  function leftPage(): number {
    const { page, songCount } = place.getState();
    return songCount === items.length ? page : 0;
  }

  function playSong(song: ChartSong): void {
    if (song.audio_url) play(chartSongToTrack(song)).catch(() => showToast(t('toastActionFailed')));
  }

  return (
    <div ref={scroll.list} className="insp-content" onScroll={scroll.save}>
      <SectionHeading title={t('sectionPlaylists')} english="Playlists" />
      <FeaturedPlaylists list={playlists} onOpen={onPlaylistClick} />

      <SectionHeading title={t('sectionHotTracks')} english="Hot Tracks">
        <Hot30Button songs={songs.hot.items} showToast={showToast} />
      </SectionHeading>
      <div className="insp-chart-tabs">
        {CHART_TABS.map(({ chart, label }) => (
          <button
            key={chart}
            type="button"
            className={chart === tab ? 'on' : undefined}
            aria-pressed={chart === tab}
            onClick={() => selectTab(chart)}
          >
            {t(label)}
          </button>
        ))}
      </div>
      <HotTrackPages
        key={`${tabTaps}:${items.length}`}
        initialPage={leftPage()}
        onPage={(page) => place.setState({ page, songCount: items.length })}
        chart={songs[tab]}
        likedIds={likedIds}
        onOpen={onSongClick}
        onPlay={playSong}
        onToggleLike={onToggleLike}
      />
      <AdCarousel />
    </div>
  );
}
