import type { FormEvent, ReactNode } from 'react';
import { Dialog } from '@/components/overlays/Dialog';
import './NameDialog.css';

interface NameDialogProps {
  title: string;
  description?: string;
  name: string;
  /** The current name, when renaming. */
  savedName?: string;
  placeholder?: string;
  maxLength?: number;
  error?: string;
  cancelLabel: string;
  submitLabel: ReactNode;
  canSubmit: boolean;
  /** The name is being saved, so closing the dialog doesn't ask. */
  busy?: boolean;
  level?: number;
  onChange: (name: string) => void;
  onSubmit: () => void;
  onClose: () => void;
}

/** Asks for the name of a song or a playlist. */
export function NameDialog({
  title,
  description,
  name,
  savedName = '',
  error,
  canSubmit,
  busy,
  onClose,
  ...props
}: NameDialogProps) {
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (canSubmit) props.onSubmit();
  };
  return (
    <Dialog
      title={title}
      showClose={false}
      hasUnsavedText={!busy && name !== savedName}
      level={props.level}
      onClose={onClose}
    >
      <form onSubmit={submit}>
        <div className="dialog-body name-dialog-body">
          {description && <p>{description}</p>}
          <input
            autoFocus
            className="field"
            aria-label={props.placeholder ?? title}
            placeholder={props.placeholder}
            maxLength={props.maxLength}
            readOnly={busy}
            value={name}
            onChange={(event) => props.onChange(event.target.value)}
          />
          {error && (
            <div className="error-box" role="alert">
              {error}
            </div>
          )}
        </div>
        <div className="dialog-actions">
          <button type="button" className="button" onClick={onClose}>
            {props.cancelLabel}
          </button>
          <button type="submit" className="button button--primary" disabled={!canSubmit}>
            {props.submitLabel}
          </button>
        </div>
      </form>
    </Dialog>
  );
}
