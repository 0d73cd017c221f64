import { type ComponentProps, type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { asLifeTheme } from '@/services/insight/model/lifeChart/themes';
import { useTheme } from '@/state/theme';
import '../styles/dialog.css';

interface FormDialogProps {
  title: string;
  hint?: string;
  cancelLabel?: string;
  confirmLabel: string;
  canConfirm?: boolean;
  /** Whether it contains edits from an earlier visit. */
  isResumed?: boolean;
  onConfirm(): void;
  onClose(): void;
  children: ReactNode;
}

export function FormDialog({
  title,
  hint,
  cancelLabel,
  confirmLabel,
  canConfirm = true,
  isResumed = false,
  onConfirm,
  onClose,
  children,
}: FormDialogProps) {
  const { t } = useTranslation('simulator');
  const { theme } = useTheme();
  const [isEdited, setEdited] = useState(isResumed);

  return (
    <Dialog
      label={title}
      classNames={{ overlay: 'dialog-overlay life-dialog-overlay', panel: 'life-dialog' }}
      hasUnsavedText={isEdited}
      onClose={onClose}
    >
      <form
        className="life-surface"
        data-theme={asLifeTheme(theme)}
        noValidate
        onInput={({ target }) =>
          target instanceof HTMLInputElement && target.type !== 'checkbox' && setEdited(true)
        }
        onSubmit={(event) => {
          event.preventDefault();
          onConfirm();
        }}
      >
        <h2>{title}</h2>
        {hint && <p className="life-dialog-hint">{hint}</p>}
        {children}
        <footer>
          <button type="button" className="life-button" onClick={onClose}>
            {cancelLabel ?? t('btn_cancel')}
          </button>
          <button type="submit" className="life-button life-button--primary" disabled={!canConfirm}>
            {confirmLabel}
          </button>
        </footer>
      </form>
    </Dialog>
  );
}

interface FieldProps extends ComponentProps<'input'> {
  label: string;
  onText(text: string): void;
}

export const Field = ({ label, onText, ...input }: FieldProps) => (
  <label className="life-field">
    {label}
    <input autoComplete="off" {...input} onChange={({ target }) => onText(target.value)} />
  </label>
);
