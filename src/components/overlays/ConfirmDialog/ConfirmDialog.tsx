import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from '../Overlay';

export interface ConfirmDialogProps {
  open: boolean;
  title: string;
  message: string;
  confirmLabel?: string;
  cancelLabel?: string;
  /** Styles the confirming button as destructive. */
  danger?: boolean;
  /** By default, the dialog says that the action can't be undone; an empty text shows no warning. */
  warning?: string;
  closeOnBackdrop?: boolean;
  onConfirm: () => void;
  onCancel: () => void;
  /** For a step of a task: a tap beside the dialog doesn't close it, and Escape or back confirms it. */
  taskHint?: boolean;
}

/** Asks before a destructive or important action. */
export function ConfirmDialog({
  open,
  title,
  message,
  confirmLabel,
  cancelLabel,
  danger = false,
  warning,
  onConfirm,
  onCancel,
  taskHint = false,
  closeOnBackdrop = !taskHint,
}: ConfirmDialogProps) {
  const { t } = useTranslation('common');
  const id = useId();
  if (!open) return null;

  const warningText = warning ?? t('dialog.irreversible');
  return (
    <Overlay
      className={taskHint ? 'confirm-overlay confirm-overlay--task' : 'confirm-overlay'}
      closeOnBackdrop={closeOnBackdrop}
      onClose={taskHint ? onConfirm : onCancel}
    >
      <div
        className="confirm-dialog"
        role="alertdialog"
        aria-modal="true"
        aria-labelledby={`${id}title`}
        aria-describedby={`${id}message`}
      >
        {taskHint && <div className="confirm-task-tag">{t('dialog.task_hint')}</div>}
        <h2 className="confirm-title" id={`${id}title`}>
          {title}
        </h2>
        <p className="confirm-message" id={`${id}message`}>
          {message}
        </p>
        {warningText && <p className="confirm-warning">{warningText}</p>}
        <button type="button" className="confirm-btn" onClick={onCancel}>
          {cancelLabel || t('btn.cancel')}
        </button>
        <button
          type="button"
          className={danger ? 'confirm-btn confirm-ok danger' : 'confirm-btn confirm-ok'}
          onClick={onConfirm}
        >
          {confirmLabel || t('btn.confirm')}
        </button>
      </div>
    </Overlay>
  );
}
