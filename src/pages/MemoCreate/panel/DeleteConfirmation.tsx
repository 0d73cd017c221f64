/*
 * Asks before a deletion, in a dialog that is open as long as it is mounted. The parent mounts it
 * from its own state and clears that state in the close callback.
 */
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';

interface DeleteConfirmationProps {
  title: string;
  message: string;
  onDelete(): void;
  /** Called after either answer. */
  onClose(): void;
}

export function DeleteConfirmation({ title, message, onDelete, onClose }: DeleteConfirmationProps) {
  const { t } = useTranslation('memo');
  return (
    <ConfirmDialog
      open
      danger
      title={title}
      message={message}
      confirmLabel={t('panel.confirm_del')}
      cancelLabel={t('panel.confirm_cancel')}
      warning={t('panel.confirm_warning')}
      onCancel={onClose}
      onConfirm={() => {
        // The dialog's state is cleared before the deletion changes the store.
        onClose();
        onDelete();
      }}
    />
  );
}
