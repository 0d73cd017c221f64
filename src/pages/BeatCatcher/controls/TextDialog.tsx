import type { ComponentProps, ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';

interface TextDialogProps {
  title: string;
  hint: string;
  value: string;
  savedValue: string;
  field: ComponentProps<'textarea'>;
  onChange(value: string): void;
  onSave(): void;
  onClose(): void;
  children?: ReactNode;
}

export function TextDialog({
  title,
  hint,
  value,
  savedValue,
  field,
  onChange,
  onSave,
  onClose,
  children,
}: TextDialogProps) {
  const { t } = useTranslation('beatCatcher');
  return (
    <Dialog
      title={title}
      showClose={false}
      classNames={{ panel: 'dialog-panel beat-dialog' }}
      hasUnsavedText={value !== savedValue}
      onClose={onClose}
    >
      <div className="dialog-body">
        <p>{hint}</p>
        {children}
        <textarea
          {...field}
          className="field"
          aria-label={title}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
      </div>
      <div className="dialog-actions">
        <button type="button" className="button" onClick={onClose}>
          {t('cancel')}
        </button>
        <button type="button" className="button button--primary" disabled={!value.trim()} onClick={onSave}>
          {t('save')}
        </button>
      </div>
    </Dialog>
  );
}
