import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { useMusicPlayerControls } from '@/state/playerControls';
import type { PlayerQueue } from '../../model/track';
import './RemoveQueueDialog.css';

export function RemoveQueueDialog({ queue, onClose }: { queue: PlayerQueue; onClose: () => void }) {
  const { t } = useTranslation('common');
  const { removeQueue } = useMusicPlayerControls();

  return (
    <Dialog
      label={t('player.remove_queue_title')}
      classNames={{ overlay: 'gmp-confirm-overlay', panel: 'gmp-confirm' }}
      panelProps={{ role: 'alertdialog' }}
      onClose={onClose}
    >
      <h2>{t('player.remove_queue_title')}</h2>
      <p>{t('player.remove_queue_message', { name: queue.name })}</p>
      <div className="gmp-confirm-actions">
        <button type="button" className="gmp-confirm-cancel" onClick={onClose}>
          {t('btn.cancel')}
        </button>
        <button
          type="button"
          className="gmp-confirm-danger"
          onClick={() => removeQueue(queue.id).finally(onClose)}
        >
          {t('player.remove_queue_confirm')}
        </button>
      </div>
    </Dialog>
  );
}
