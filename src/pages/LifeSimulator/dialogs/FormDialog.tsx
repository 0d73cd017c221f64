import { type ComponentProps, type ReactNode, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { useTimeout } from '@/lib/react/useTimeout';
import { asLifeTheme } from '@/services/insight/model/lifeChart/themes';
import { useTheme } from '@/state/theme';
import '../styles/dialog.css';

const FOCUS_DELAY_MS = 100;

interface FormDialogProps {
  title: string;
  hint?: string;
  cancelLabel?: string;
  confirmLabel: string;
  canConfirm?: boolean;
  /** Whether it contains edits from an earlier visit. */
  isResumed?: boolean;
  /** The name of the field that takes the focus. */
  focus?: string;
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
  focus,
  onConfirm,
  onClose,
  children,
}: FormDialogProps) {
  const { t } = useTranslation('simulator');
  const { theme } = useTheme();
  const form = useRef<HTMLFormElement>(null);
  const [isEdited, setEdited] = useState(isResumed);
  useTimeout(Boolean(focus), FOCUS_DELAY_MS, () => {
    if (form.current?.contains(document.activeElement)) return;
    form.current?.querySelector<HTMLElement>(`[name="${focus}"]`)?.focus();
  });

  return (
    <Dialog
      label={title}
      classNames={{ overlay: 'dialog-overlay life-dialog-overlay', panel: 'life-dialog' }}
      hasUnsavedText={isEdited}
      onClose={onClose}
    >
      <form
        ref={form}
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
