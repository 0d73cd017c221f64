import { useTranslation } from 'react-i18next';
import { useMusicPlayerControls } from '@/state/playerControls';
import { Icon } from '../Icon';
import type { Surface } from '../viewContext';
import { IconButton } from './IconButton';
import { RepeatButton } from './RepeatButton';
import { usePlaybackSign } from './usePlaybackSign';

const VARIANTS = {
  panel: { skip: 'gmp-ctrl-btn', play: 'gmp-play gmp-ctrl-play', iconPx: 18 },
  full: { skip: undefined, play: 'gmp-play gmp-full-play', iconPx: 26 },
};

/** Repeat mode, previous, play and next. */
export function TransportButtons({ surface }: { surface: Surface }) {
  const { t } = useTranslation('common');
  const player = useMusicPlayerControls();
  const { label, icon } = usePlaybackSign();
  const variant = VARIANTS[surface];

  const skipButton = (direction: 'prev' | 'next') => (
    <IconButton
      className={variant.skip}
      icon={direction}
      size={variant.iconPx}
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
        className={variant.play}
        aria-label={label}
        data-assembly="play"
        onClick={player.togglePause}
      >
        <Icon {...icon} size={variant.iconPx} />
      </button>
      {skipButton('next')}
    </>
  );
}
