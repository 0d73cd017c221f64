import { type ReactNode, useId } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from './Overlay';

interface NoticeDialogProps {
  open: boolean;
  title: string;
  message: ReactNode;
  closeLabel?: string;
  actionLabel?: string;
  /** Called for the button instead of `onClose`; the caller then closes the dialog. */
  onAction?: () => void;
  onClose: () => void;
  showCloseIcon?: boolean;
  closeOnOverlay?: boolean;
  /** For a step of a task: a tap beside the dialog doesn't close it. */
  taskHint?: boolean;
}

/** A message with a single button. */
export function NoticeDialog({ open, ...notice }: NoticeDialogProps) {
  return open ? <Notice {...notice} /> : null;
}

function Notice({
  title,
  message,
  closeLabel,
  actionLabel,
  onAction,
  onClose,
  showCloseIcon = false,
  closeOnOverlay = true,
  taskHint = false,
}: Omit<NoticeDialogProps, 'open'>) {
  const { t } = useTranslation();
  const titleId = useId();
  const messageId = useId();

  return (
    <Overlay
      className={taskHint ? 'confirm-overlay confirm-overlay--task' : 'confirm-overlay'}
      closeOnBackdrop={closeOnOverlay && !taskHint}
      onClose={onClose}
    >
      <div
        className="confirm-dialog"
        role="alertdialog"
        aria-modal="true"
        aria-labelledby={titleId}
        aria-describedby={messageId}
      >
        {showCloseIcon && (
          <button type="button" className="confirm-close-icon" aria-label={t('btn.close')} onClick={onClose}>
            ×
          </button>
        )}
        {taskHint && <div className="confirm-task-tag">{t('dialog.task_hint')}</div>}
        <div className="confirm-title" id={titleId}>
          {title}
        </div>
        <div className="confirm-message" id={messageId}>
          {message}
        </div>
        <button type="button" className="confirm-btn confirm-ok" onClick={onAction ?? onClose}>
          {actionLabel || closeLabel || t('btn.i_know')}
        </button>
      </div>
    </Overlay>
  );
}
