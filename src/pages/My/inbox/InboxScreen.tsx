import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { Dialog } from '@/components/overlays/Dialog';
import './InboxScreen.css';

interface InboxScreenProps {
  label: string;
  header: ReactNode;
  hasReadFailed: boolean;
  onClose: () => void;
  children: ReactNode;
}

export function InboxScreen({ label, header, hasReadFailed, onClose, children }: InboxScreenProps) {
  const { t } = useTranslation('my');
  return (
    <Dialog
      label={label}
      classNames={{ overlay: 'inbox-screen-overlay', panel: 'inbox-screen' }}
      closeOnBackdrop={false}
      onClose={onClose}
    >
      <header className="inbox-screen-header">
        <BackButton label={t('message_back')} icon="←" onClick={onClose} />
        {header}
      </header>
      {hasReadFailed && (
        <p className="error-box" role="alert">
          {t('messages_mark_read_failed')}
        </p>
      )}
      <div className="inbox-screen-body">{children}</div>
    </Dialog>
  );
}
