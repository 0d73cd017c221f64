/*
 * Asks for the memo's title and hands it to the caller through `onSave`. Submitting saves the
 * title, while the cancel button and the dialog's own `onClose` go through one `cancel`. With mode
 * `voice` it raises a second dialog, whose state is `isAsking`, and a confirmation there ends the
 * recording; other modes call `onCancel` directly.
 */
import { type FormEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import type { MemoMode } from '../editor/state';
import { useMemoTitle } from '../editor/useMemoTitle';
import { MemoDialog } from './MemoDialog';

interface TitleDialogProps {
  mode: MemoMode;
  onSave(title: string): void;
  onCancel(): void;
}

/** Cancelling discards a recording, so only the button does it, and asks first. A diary text returns to its sheet. */
export function TitleDialog({ mode, onSave, onCancel }: TitleDialogProps) {
  const { t } = useTranslation('memo');
  const [title, setTitle, forgetTitle] = useMemoTitle(mode);
  const [isAsking, setAsking] = useState(false);
  const label = t(`create.name_${mode}`);

  // Without `preventDefault` the browser would submit the form itself and reload the page.
  // `forgetTitle` comes last, so a throw in `onSave` leaves it uncalled.
  function submit(event: FormEvent): void {
    event.preventDefault();
    onSave(title);
    forgetTitle();
  }

  // Reached through the confirmation alone. A cancelled diary skips `forgetTitle`.
  function discardRecording(): void {
    forgetTitle();
    onCancel();
  }

  // A voice memo stays open here, and its "keep" answer just sets `isAsking` back to false.
  const cancel = () => (mode === 'voice' ? setAsking(true) : onCancel());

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
      <ConfirmDialog
        open={isAsking}
        danger
        title={t('create.discard_recording_title')}
        message={t('create.discard_recording_message')}
        warning=""
        cancelLabel={t('create.keep_recording')}
        confirmLabel={t('create.discard_recording')}
        onCancel={() => setAsking(false)}
        onConfirm={discardRecording}
      />
    </MemoDialog>
  );
}
