import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from './Overlay';

interface ConflictDialogProps {
  onKeepLocal: () => void;
  onTakeOther: () => void;
}

/**
 * Asks which copy to keep when the same content was changed here and elsewhere. Only its buttons close it.
 */
export function ConflictDialog({ onKeepLocal, onTakeOther }: ConflictDialogProps) {
  const { t } = useTranslation();
  const id = useId();
  return (
    <Overlay className="confirm-overlay">
      <div
        className="confirm-dialog"
        role="alertdialog"
        aria-modal="true"
        aria-labelledby={`${id}title`}
        aria-describedby={`${id}message`}
      >
        <h2 className="confirm-title" id={`${id}title`}>
          {t('conflict.title')}
        </h2>
        <p className="confirm-message" id={`${id}message`}>
          {t('conflict.message')}
        </p>
        <button type="button" className="confirm-btn" onClick={onTakeOther}>
          {t('conflict.take_other')}
        </button>
        <button type="button" className="confirm-btn confirm-ok" onClick={onKeepLocal}>
          {t('conflict.keep_local')}
        </button>
      </div>
    </Overlay>
  );
}
