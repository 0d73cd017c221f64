import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import './ChoiceDialog.css';

interface ChoiceDialogProps {
  title: string;
  message: string;
  children: ReactNode;
  onClose(): void;
}

/** Asks how to save an edit. A running save continues when the dialog is closed. */
export function ChoiceDialog({ message, children, ...dialog }: ChoiceDialogProps) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <Dialog {...dialog} closeLabel={t('close')}>
      <div className="dialog-body mv-choice">
        <p>{message}</p>
        {children}
      </div>
    </Dialog>
  );
}
