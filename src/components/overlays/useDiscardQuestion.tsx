import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from './ConfirmDialog/ConfirmDialog';

/**
 * For whatever loses typed text when it closes. Gives a way to close that asks first while `hasText`,
 * and the question, to be rendered.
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
