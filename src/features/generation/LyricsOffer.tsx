import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import './LyricsOffer.css';

interface LyricsOfferProps {
  /** The lyrics that taking the offer would replace. */
  current: string;
  onTake: () => void;
}

/** Offers AI lyrics that haven't replaced what the user has written. */
export function LyricsOffer({ current, onTake }: LyricsOfferProps) {
  const { t } = useTranslation('music');
  const [isConfirming, setConfirming] = useState(false);
  return (
    <>
      <p className="lyrics-offer" role="status">
        {t('lyrics_ai_offer')}{' '}
        <button type="button" onClick={() => (current.trim() ? setConfirming(true) : onTake())}>
          {t('lyrics_ai_use')}
        </button>
      </p>
      <ConfirmDialog
        danger
        open={isConfirming}
        title={t('lyrics_replace_title')}
        message={t('lyrics_replace_msg')}
        onCancel={() => setConfirming(false)}
        onConfirm={onTake}
      />
    </>
  );
}
