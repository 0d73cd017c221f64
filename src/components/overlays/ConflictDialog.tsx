import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { formatLocalDateTime } from '@/services/time/dateFormats';
import { Overlay } from './Overlay';

interface ConflictDialogProps {
  /** When this device's copy was last edited, as ISO 8601. */
  savedAt?: string;
  otherSavedAt?: string;
  /** Names of the parts that differ. */
  differences?: string[];
  onKeepLocal: () => void;
  onTakeOther: () => void;
}

/**
 * Asks which copy to keep when the same content was changed here and elsewhere. Only its buttons close it.
 */
export function ConflictDialog(props: ConflictDialogProps) {
  const { savedAt, otherSavedAt, differences = [], onKeepLocal, onTakeOther } = props;
  const { t, i18n } = useTranslation();
  const id = useId();
  const timeOf = (date = '') => (Date.parse(date) ? formatLocalDateTime(date) : '');
  const [time, otherTime] = [timeOf(savedAt), timeOf(otherSavedAt)];
  const parts = new Intl.ListFormat(i18n.language).format(differences);
  const details = [
    time && t('conflict.saved_here', { time }),
    otherTime && t('conflict.saved_elsewhere', { time: otherTime }),
    parts && t('conflict.differences', { parts }),
  ].filter(Boolean);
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
          {details.length > 0 && `\n\n${details.join('\n')}`}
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
