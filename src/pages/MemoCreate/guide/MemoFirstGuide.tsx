import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { GuidedTour } from '@/components/overlays/GuidedTour/GuidedTour';
import { MEMO_GUIDE_STEPS } from './steps';
import './MemoFirstGuide.css';

const START_DELAY_MS = 360;

/** A spotlight tour of the page. It stores nothing, so each mount starts it again. */
export function MemoFirstGuide() {
  const { t } = useTranslation('memo');
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), START_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  if (!isShown) return null;
  return (
    <GuidedTour
      className="memo-guide"
      label="DOZI 日记首次指引"
      steps={MEMO_GUIDE_STEPS}
      texts={{ skip: t('guide.disable'), next: t('guide.next'), done: t('guide.done') }}
      onClose={() => setShown(false)}
    >
      {({ text }, index) => (
        <div className="memo-guide-text">
          <span className="memo-guide-number">{index + 1}</span>
          <p>{t(text)}</p>
        </div>
      )}
    </GuidedTour>
  );
}
