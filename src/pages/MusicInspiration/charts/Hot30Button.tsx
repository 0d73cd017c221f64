import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { HOT_QUEUE_ID } from '@/services/music/tracks/queue';
import { useMusicPlayerControls } from '@/state/playerControls';
import { buildHot30Queue } from '../model/hot30';
import { type ChartSong, chartSongToTrack } from './chartItems';

interface Hot30ButtonProps {
  /** The trending chart, once it has loaded. */
  songs: ChartSong[] | undefined;
  showToast: (text: string) => void;
}

export function Hot30Button({ songs, showToast }: Hot30ButtonProps) {
  const { t } = useTranslation('inspiration');
  const { queues, playPlaylist, selectQueue, setViewMode, setRepeatMode } = useMusicPlayerControls();
  const [isBuilding, setBuilding] = useState(false);

  async function playHot30(): Promise<void> {
    const current = queues.find(({ id }) => id === HOT_QUEUE_ID)?.tracks ?? [];
    const currentIds = current.map((track) => track.libraryId || track.id);
    const tracks = buildHot30Queue(songs ?? [], currentIds).map(chartSongToTrack);
    if (tracks.length === 0) return showToast(t('toastHot30Unavailable'));

    setBuilding(true);
    try {
      const start = Math.floor(Math.random() * tracks.length);
      const started = playPlaylist({ id: HOT_QUEUE_ID, name: '热门30', kind: 'hot', tracks }, start);
      // The list shows while the first song is still loading.
      selectQueue(HOT_QUEUE_ID);
      setViewMode('list');
      await started;
      setRepeatMode('shuffle');
    } catch {
      showToast(t('toastHot30Failed'));
    } finally {
      setBuilding(false);
    }
  }

  return (
    <button type="button" className="insp-hot30" disabled={isBuilding || !songs} onClick={playHot30}>
      <span className="insp-hot30-badge" aria-hidden="true">
        30<small>HOT</small>
      </span>
      {t(isBuilding ? 'hot30Creating' : 'hot30Action')}
    </button>
  );
}
