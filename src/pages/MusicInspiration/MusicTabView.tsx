import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { PlaylistSummary } from '@/services/music/playlists';
import { useMusicPlayerControls } from '@/state/playerControls';
import { AdCarousel } from './AdCarousel';
import { type ChartSong, chartSongToTrack } from './charts/chartItems';
import { FeaturedPlaylists } from './charts/FeaturedPlaylists';
import { Hot30Button } from './charts/Hot30Button';
import { HotTrackPages } from './charts/HotTrackPages';
import { useMusicCharts } from './charts/useMusicCharts';
import './MusicTabView.css';

const CHART_TABS = [
  { chart: 'hot', label: 'subTabHot' },
  { chart: 'weekly', label: 'subTabWeekly' },
  { chart: 'overall', label: 'subTabOverall' },
] as const;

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
  const [tab, setTab] = useState<(typeof CHART_TABS)[number]['chart']>('hot');
  const [tabTaps, setTabTaps] = useState(0);

  function selectTab(chart: typeof tab): void {
    setTab(chart);
    setTabTaps(tabTaps + 1);
  }

  function playSong(song: ChartSong): void {
    if (song.audio_url) play(chartSongToTrack(song)).catch(() => showToast(t('toastActionFailed')));
  }

  return (
    <>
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
      {/* A tap on a tab, or a chart of another length, starts at the first page. */}
      <HotTrackPages
        key={`${tabTaps}:${songs[tab].items?.length}`}
        chart={songs[tab]}
        likedIds={likedIds}
        onOpen={onSongClick}
        onPlay={playSong}
        onToggleLike={onToggleLike}
      />
      <AdCarousel />
    </>
  );
}
