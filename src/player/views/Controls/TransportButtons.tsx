import { useTranslation } from 'react-i18next';
import { useMusicPlayerControls } from '@/state/playerControls';
import { Icon } from '../Icon';
import { type Surface, usePlayerView } from '../viewContext';
import { IconButton } from './IconButton';
import { RepeatButton } from './RepeatButton';
import { usePlaybackSign } from './usePlaybackSign';

const LOOKS = {
  panel: { skip: 'gmp-ctrl-btn', play: 'gmp-play gmp-ctrl-play', iconPx: 18 },
  full: { skip: undefined, play: 'gmp-play gmp-full-play', iconPx: 26 },
};

/** Repeat mode, previous, play and next. */
export function TransportButtons({ surface }: { surface: Surface }) {
  const { t } = useTranslation('common');
  const player = useMusicPlayerControls();
  const { togglePlayback } = usePlayerView();
  const { label, icon } = usePlaybackSign();
  const look = LOOKS[surface];

  const skipButton = (direction: 'prev' | 'next') => (
    <IconButton
      className={look.skip}
      icon={direction}
      size={look.iconPx}
      label={t(`player.${direction}`)}
      assemblyKey={direction}
      disabled={!player.track}
      onClick={player[direction]}
    />
  );

  return (
    <>
      <RepeatButton view={surface} />
      {skipButton('prev')}
      <button
        type="button"
        className={look.play}
        aria-label={label}
        data-assembly="play"
        disabled={player.loading}
        onClick={togglePlayback}
      >
        <Icon {...icon} size={look.iconPx} />
      </button>
      {skipButton('next')}
    </>
  );
}
