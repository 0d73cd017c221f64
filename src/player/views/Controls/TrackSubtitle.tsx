import type { ComponentProps } from 'react';
import { useTranslation } from 'react-i18next';
import { useMusicPlayerControls } from '@/state/playerControls';

/** The line below the title, which also says why a song doesn't start. */
export function TrackSubtitle({ children, ...line }: ComponentProps<'div'>) {
  const { t } = useTranslation('common');
  const { isUnreachable } = useMusicPlayerControls();
  const text = isUnreachable ? t('player.waiting_for_connection') : children;
  return (
    text && (
      <div role="status" {...line}>
        {text}
      </div>
    )
  );
}
