import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from './ConfirmDialog/ConfirmDialog';

/**
 * For anything that loses typed text when it closes or is reset. Returns a function that does it, but asks first
 * while `hasText` is true, and the dialog to render.
 */
export function useDiscardQuestion(hasText: boolean, onClose: () => void): [() => void, ReactNode] {
  const { t } = useTranslation('common');
  const [isAsking, setAsking] = useState(false);
  const question = (
    <ConfirmDialog
      open={isAsking}
      danger
      title={t('dialog.discard_title')}
      message={t('dialog.discard_message')}
      warning=""
      cancelLabel={t('dialog.keep_editing')}
      confirmLabel={t('dialog.discard')}
      onCancel={() => setAsking(false)}
      onConfirm={() => {
        setAsking(false);
        onClose();
      }}
    />
  );
  return [() => (hasText ? setAsking(true) : onClose()), question];
}
