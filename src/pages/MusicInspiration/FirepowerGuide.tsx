import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { useLatest } from '@/lib/react/useLatest';

const OPEN_AFTER_MS = 320;
const TOAST_MS = 2200;

/** The hint for users whom the music journey sends here with "?guide=firepower". */
export function FirepowerGuide({ showToast }: { showToast: (text: string, durationMs: number) => void }) {
  const { t } = useTranslation('musicJourney');
  const [query, setQuery] = useSearchParams();
  const isWanted = query.get('guide') === 'firepower';
  const [isOpen, setOpen] = useState(false);

  const open = useLatest(() => {
    setOpen(true);
    // Or it would open again whenever the user comes back to this page.
    const rest = new URLSearchParams(query);
    rest.delete('guide');
    setQuery(rest, { replace: true });
  });
  useEffect(() => {
    if (!isWanted) return;
    const timer = setTimeout(() => open.current(), OPEN_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isWanted, open]);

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
