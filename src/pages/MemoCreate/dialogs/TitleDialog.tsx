import type { FormEvent } from 'react';
import { useTranslation } from 'react-i18next';
import { useKeptState } from '@/state/keptState';
import type { MemoMode } from '../editor/state';
import { MemoDialog } from './MemoDialog';

interface TitleDialogProps {
  mode: MemoMode;
  onSave(title: string): void;
  onCancel(): void;
}

/** Cancelling discards a recording, so only the button cancels. A diary text returns to its sheet. */
export function TitleDialog({ mode, onSave, onCancel }: TitleDialogProps) {
  const { t } = useTranslation('memo');
  const [title, setTitle, forgetTitle] = useKeptState(`memo-title:${mode}`, '');
  const label = t(`create.name_${mode}`);

  function submit(event: FormEvent): void {
    event.preventDefault();
    onSave(title);
    forgetTitle();
  }

  function cancel(): void {
    if (mode === 'voice') forgetTitle();
    onCancel();
  }

  return (
    <MemoDialog
      title={label}
      showClose={false}
      closeOnBackdrop={false}
      closeOnEscape={mode === 'diary'}
      onClose={cancel}
    >
      <form onSubmit={submit}>
        <div className="dialog-body">
          <input
            className="field"
            // biome-ignore lint/a11y/noAutofocus: it appears at a tap, only to be typed into.
            autoFocus
            aria-label={label}
            placeholder={t('create.title_placeholder')}
            value={title}
            onChange={(event) => setTitle(event.target.value)}
          />
        </div>
        <div className="dialog-actions">
          <button type="button" className="button" onClick={cancel}>
            {t('create.cancel')}
          </button>
          <button type="submit" className="button button--primary">
            {t('create.save')}
          </button>
        </div>
      </form>
    </MemoDialog>
  );
}
