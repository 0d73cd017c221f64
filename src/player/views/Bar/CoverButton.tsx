import type { PointerEventHandler } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { useMusicPlayerControls } from '@/state/playerControls';
import { usePlaybackSign } from '../Controls/usePlaybackSign';
import { Icon } from '../Icon';
import { PlayerCoverImage } from '../PlayerCoverImage';
import { usePlayerView } from '../viewContext';

const INDICATOR_CLASSES = {
  spinner: 'gmp-cover-loader',
  pause: 'gmp-cover-pause-indicator',
  play: 'gmp-cover-play-indicator',
};

/** The bar's play button, which is also its drag handle. */
export function CoverButton({ onPointerDown }: { onPointerDown: PointerEventHandler }) {
  const { t } = useTranslation('common');
  const { playing, loading, togglePause } = useMusicPlayerControls();
  const { track, cover, viewedQueue, placement } = usePlayerView();
  const { label, icon } = usePlaybackSign();
  const isIdle = !track && viewedQueue.tracks.length === 0;

  return (
    <button
      type="button"
      className={classNames(
        'gmp-cover-btn',
        cover.hasPreview && 'has-cover',
        playing && 'is-playing',
        loading && 'is-loading',
        isIdle && 'is-idle',
      )}
      aria-label={label}
      title={t('player.drag')}
      onPointerDown={onPointerDown}
      onClick={() => {
        if (!isIdle && !placement.areClicksBlocked()) togglePause();
      }}
    >
      {track && cover.hasPreview ? (
        <PlayerCoverImage
          track={track}
          alt={t('player.cover_alt', { title: track.title || t('player.song') })}
          onError={cover.onPreviewError}
        />
      ) : (
        <Icon name="note" size={18} className="gmp-cover-note" />
      )}
      <span className={INDICATOR_CLASSES[icon.name]}>
        <Icon {...icon} size={loading ? 14 : 13} />
      </span>
    </button>
  );
}
