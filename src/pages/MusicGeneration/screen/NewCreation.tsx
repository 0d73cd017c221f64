import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { FormIcon } from '@/features/generation/stylePicker/icons';
import { useActions, useMusicPage } from '../store/hooks';
import './NewCreation.css';

const RESTART_PATH = 'M4 11a8 8 0 0 1 14.5-3.5M19 3v5h-5M20 13a8 8 0 0 1-14.5 3.5M5 21v-5h5';

export function NewCreation() {
  const { t } = useTranslation('music');
  const { startNewCreation } = useActions();
  const generating = useMusicPage((state) => state.generating);
  const [isConfirming, setConfirming] = useState(false);

  function confirm(): void {
    setConfirming(false);
    startNewCreation();
    window.scrollTo({ top: 0, behavior: 'smooth' });
  }

  return (
    <div className="vm-new">
      <button
        type="button"
        className="button button--small"
        disabled={generating}
        onClick={() => setConfirming(true)}
      >
        <FormIcon path={RESTART_PATH} size={14} />
        {t('cta_new_btn')}
      </button>
      <p>{t('vault_guide')}</p>
      <ConfirmDialog
        open={isConfirming}
        title={t('cta_new_confirm_title')}
        message={t('cta_new_confirm_msg')}
        warning=""
        confirmLabel={t('cta_new_btn')}
        onConfirm={confirm}
        onCancel={() => setConfirming(false)}
      />
    </div>
  );
}
