/*
 * Mounts the guided tour after a short delay and takes it away while the page is in use.
 * `isClosed` is final for this mount, whereas `isShown` follows the pauses.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { GuidedTour } from '@/components/overlays/GuidedTour/GuidedTour';
import { MEMO_GUIDE_STEPS } from './steps';
import './MemoFirstGuide.css';

const START_DELAY_MS = 360;

/**
 * A spotlight tour of the page, which pauses while the page is in use. It stores nothing, so each mount starts it again.
 */
export function MemoFirstGuide({ isPaused }: { isPaused: boolean }) {
  const { t } = useTranslation('memo');
  const [isClosed, setClosed] = useState(false);
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    // Nothing has to be hidden here, since the cleanup of the previous run has already done so.
    if (isPaused || isClosed) return;
    const timer = setTimeout(() => setShown(true), START_DELAY_MS);
    // The cleanup covers both cases: a pause during the delay cancels the start, and a later one
    // unmounts the tour, which is mounted anew after the next delay.
    return () => {
      clearTimeout(timer);
      setShown(false);
    };
  }, [isPaused, isClosed]);

  if (!isShown) return null;
  return (
    <GuidedTour
      className="memo-guide"
      label="DOZI 日记首次指引"
      steps={MEMO_GUIDE_STEPS}
      texts={{ skip: t('guide.disable'), next: t('guide.next'), done: t('guide.done') }}
      onClose={() => setClosed(true)}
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
