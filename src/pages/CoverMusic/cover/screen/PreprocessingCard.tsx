/*
 * Shows the running analysis as a status text and a progress bar without a value, and leaves
 * cancelling to the parent through onCancel.
 */
import { useTranslation } from 'react-i18next';
import './PreprocessingCard.css';

export function PreprocessingCard({ onCancel }: { onCancel: () => void }) {
  const { t } = useTranslation('coverMusic');
  const { t: musicText } = useTranslation('music');
  return (
    <div className="cm-preprocessing">
      <p role="status">{t('preprocessing')}</p>
      <div className="cm-preprocessing-bar" role="progressbar" aria-label={t('preprocessing')} />
      <button type="button" className="button button--small" onClick={onCancel}>
        {musicText('music_queue_cancel')}
      </button>
    </div>
  );
}
