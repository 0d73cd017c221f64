import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLayer } from '@/lib/react/useLayer';
import { guideLayout, MEMO_GUIDE_STEPS } from '../model/guideLayout';
import { useTargetRect } from './useTargetRect';
import './MemoFirstGuide.css';

const START_DELAY_MS = 360;

function Tour({ onClose }: { onClose(): void }) {
  const { t } = useTranslation('memo');
  const [index, setIndex] = useState(0);
  const step = MEMO_GUIDE_STEPS[index]!;
  const target = useTargetRect(`[data-guide="memo-${step.id}"]`);
  const guide = useRef<HTMLDivElement>(null);
  useLayer(target !== undefined, onClose, { element: guide });
  if (target === undefined) return null;

  const isLast = index === MEMO_GUIDE_STEPS.length - 1;
  const { spotlight, card } = guideLayout(step, target, {
    width: window.innerWidth,
    height: window.innerHeight,
  });
  return (
    <div ref={guide} className="memo-guide" data-has-target={spotlight !== null}>
      {spotlight && (
        <div className="memo-guide-spotlight" style={{ ...spotlight, borderRadius: step.radius }} />
      )}
      <div
        className="memo-guide-card"
        style={card}
        role="dialog"
        aria-modal="true"
        aria-label="DOZI 日记首次指引"
      >
        <span className="memo-guide-number">{index + 1}</span>
        <p aria-live="polite">{t(`guide.step_${step.id}`)}</p>
        <div className="memo-guide-actions">
          <button type="button" className="button button--small" onClick={onClose}>
            {t('guide.disable')}
          </button>
          <button
            type="button"
            className="button button--small button--primary"
            onClick={isLast ? onClose : () => setIndex(index + 1)}
          >
            {t(isLast ? 'guide.done' : 'guide.next')}
          </button>
        </div>
      </div>
    </div>
  );
}

/** A spotlight tour of the page. It remembers nothing: each mount starts it again. */
export function MemoFirstGuide() {
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setShown(true), START_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return isShown && <Tour onClose={() => setShown(false)} />;
}
