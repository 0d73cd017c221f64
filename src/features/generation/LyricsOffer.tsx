import { useTranslation } from 'react-i18next';
import './LyricsOffer.css';

/** Offers AI lyrics that haven't replaced what the user has written. */
export function LyricsOffer({ onTake }: { onTake: () => void }) {
  const { t } = useTranslation('music');
  return (
    <p className="lyrics-offer" role="status">
      {t('lyrics_ai_offer')}{' '}
      <button type="button" onClick={onTake}>
        {t('lyrics_ai_use')}
      </button>
    </p>
  );
}
