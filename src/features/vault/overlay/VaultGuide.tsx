import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';

const GUIDES = ['cover', 'publish', 'playlist', 'subscribe'] as const;
const GUIDE_DELAY_MS = 360;
const INVITE_TOAST_MS = 2600;

interface VaultGuideProps {
  isOpen: boolean;
  guide?: string | null;
  onCreatePlaylist: () => void;
  showToast: (text: string, durationMs: number) => void;
}

/** The hint for a task of the music journey. It is shown only once while the component is mounted. */
export function VaultGuide({ isOpen, guide, onCreatePlaylist, showToast }: VaultGuideProps) {
  const { t } = useTranslation('musicJourney');
  const [state, setState] = useState<'waiting' | 'shown' | 'done'>('waiting');
  const name = GUIDES.find((known) => known === guide);
  const isDue = isOpen && state === 'waiting' && name;

  useEffect(() => {
    if (!isDue) return;
    const timer = setTimeout(() => setState('shown'), GUIDE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isDue]);

  if (!isOpen || !name || state !== 'shown') return null;
  const close = () => setState('done');
  const hint = {
    open: true,
    taskHint: true,
    title: t(`guide_${name}_title`),
    message: t(`guide_${name}_message`),
  };

  if (name === 'subscribe') {
    return (
      <ConfirmDialog
        {...hint}
        warning=""
        confirmLabel={t('guide_btn_got_it')}
        cancelLabel={t('guide_btn_invite')}
        onConfirm={close}
        onCancel={() => {
          close();
          showToast(t('guide_invite_coming'), INVITE_TOAST_MS);
        }}
      />
    );
  }
  if (name === 'playlist') {
    return (
      <NoticeDialog
        {...hint}
        actionLabel={t('guide_btn_create')}
        onAction={() => {
          close();
          onCreatePlaylist();
        }}
        onClose={close}
      />
    );
  }
  return <NoticeDialog {...hint} actionLabel={t('guide_btn_got_it')} onClose={close} />;
}
