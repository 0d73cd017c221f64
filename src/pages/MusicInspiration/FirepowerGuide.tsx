import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';

const OPEN_AFTER_MS = 320;
const TOAST_MS = 2200;

/** The hint for users whom the music journey sends here with "?guide=firepower". */
export function FirepowerGuide({ showToast }: { showToast: (text: string, durationMs: number) => void }) {
  const { t } = useTranslation('musicJourney');
  const { search } = useLocation();
  const [isOpen, setOpen] = useState(false);

  useEffect(() => {
    if (new URLSearchParams(search).get('guide') !== 'firepower') return;
    const timer = setTimeout(() => setOpen(true), OPEN_AFTER_MS);
    return () => clearTimeout(timer);
  }, [search]);

  return (
    <ConfirmDialog
      open={isOpen}
      taskHint
      warning=""
      title={t('guide_firepower_title')}
      message={t('guide_firepower_message')}
      confirmLabel={t('guide_btn_got_it')}
      cancelLabel={t('guide_btn_invite')}
      onConfirm={() => setOpen(false)}
      onCancel={() => {
        setOpen(false);
        showToast(t('guide_invite_coming'), TOAST_MS);
      }}
    />
  );
}
