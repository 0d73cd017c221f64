import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { useMusicPlayerControls } from '@/state/playerControls';
import { Icon } from '../Icon';
import type { Surface } from '../viewContext';

const LABELS = { all: 'player.repeat_all', one: 'player.repeat_one', shuffle: 'player.shuffle' } as const;

const LOOKS = {
  bar: { button: 'gmp-icon-btn gmp-bar-mode-btn', iconPx: 17 },
  panel: { button: 'gmp-ctrl-btn gmp-ctrl-mode', iconPx: 17 },
  full: { button: 'gmp-full-mode', iconPx: 22 },
};

export function RepeatButton({ view }: { view: Surface | 'bar' }) {
  const { t } = useTranslation('common');
  const { repeatMode, cycleRepeatMode } = useMusicPlayerControls();
  const label = t(LABELS[repeatMode]);

  return (
    <button
      type="button"
      className={classNames(LOOKS[view].button, repeatMode !== 'all' && 'active')}
      aria-label={label}
      title={label}
      data-assembly="mode"
      onClick={cycleRepeatMode}
    >
      <span className="gmp-mode-wrap">
        <Icon name={repeatMode === 'shuffle' ? 'shuffle' : 'repeat'} size={LOOKS[view].iconPx} />
        {repeatMode === 'one' && <span className="gmp-mode-one">1</span>}
      </span>
    </button>
  );
}
