import { useTranslation } from 'react-i18next';
import { useMusicPlayerControls } from '@/state/playerControls';

const SIGNS = {
  loading: { name: 'spinner', className: 'gmp-spin' },
  pause: { name: 'pause' },
  play: { name: 'play' },
} as const;

/** The icon and the label of every play button. Loading can be paused, too. */
export function usePlaybackSign() {
  const { t } = useTranslation('common');
  const { playing, loading } = useMusicPlayerControls();
  const action = playing || loading ? 'pause' : 'play';
  return { icon: SIGNS[loading ? 'loading' : action], label: t(`player.${action}`) };
}
