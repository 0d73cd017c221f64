import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { useMusicPlayerControls } from '@/state/playerControls';
import { Icon } from '../Icon';
import type { Surface } from '../viewContext';

const LABELS = { all: 'player.repeat_all', one: 'player.repeat_one', shuffle: 'player.shuffle' } as const;

const VARIANTS = {
  bar: {
    button: 'gmp-icon-btn gmp-bar-mode-btn',
    wrap: 'gmp-bar-mode-wrap',
    badge: 'gmp-bar-mode-one',
    iconPx: 17,
  },
  panel: {
    button: 'gmp-ctrl-btn gmp-ctrl-mode',
    wrap: 'gmp-ctrl-mode-wrap',
    badge: 'gmp-ctrl-mode-one',
    iconPx: 17,
  },
  full: { button: 'gmp-full-mode', wrap: 'gmp-full-mode-icon', badge: 'gmp-full-mode-one', iconPx: 22 },
};

export function RepeatButton({ view }: { view: Surface | 'bar' }) {
  const { t } = useTranslation('common');
  const { repeatMode, cycleRepeatMode } = useMusicPlayerControls();
  const variant = VARIANTS[view];
  const label = t(LABELS[repeatMode]);

  return (
    <button
      type="button"
      className={classNames(variant.button, repeatMode !== 'all' && 'active')}
      title={label}
      data-assembly="mode"
      onClick={cycleRepeatMode}
    >
      <span className={variant.wrap} aria-hidden="true">
        <Icon name={repeatMode === 'shuffle' ? 'shuffle' : 'repeat'} size={variant.iconPx} />
        {repeatMode === 'one' && <span className={variant.badge}>1</span>}
      </span>
    </button>
  );
}
