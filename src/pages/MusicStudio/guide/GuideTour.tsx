import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { twoDigits } from '@/lib/numbers';
import { useLayer } from '@/lib/react/useLayer';
import { layOutGuide, MUSIC_STUDIO_GUIDE_STEPS } from '../model/guideLayout';
import { guideAnchor } from '../model/tools';
import { useGuideTarget } from './useGuideTarget';
import './GuideTour.css';

const STEP_COUNT = MUSIC_STUDIO_GUIDE_STEPS.length;

/** Not an `Overlay`, which would make the hub inert: an entry can be tapped right through the veil. */
export function GuideTour({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('music');
  const [stepIndex, setStepIndex] = useState(0);
  const step = MUSIC_STUDIO_GUIDE_STEPS[stepIndex]!;
  const isLast = stepIndex === STEP_COUNT - 1;
  const { target, viewport } = useGuideTarget(guideAnchor(step.id));
  const { spotlight, card } = layOutGuide(step, target, viewport);
  const dialog = useRef<HTMLDivElement>(null);
  useLayer(true, onClose, { element: dialog });

  useEffect(() => dialog.current?.focus({ preventScroll: true }), []);

  return (
    <div
      ref={dialog}
      className="studio-tour"
      role="dialog"
      aria-modal="true"
      aria-label={t('studio_nav_guide.dialog_label')}
      tabIndex={-1}
    >
      {spotlight ? (
        <div className="studio-tour-spotlight" style={{ ...spotlight, borderRadius: step.radius }}>
          <div className="studio-tour-outline" />
        </div>
      ) : (
        <div className="studio-tour-veil" />
      )}
      <div className="studio-tour-card" style={card}>
        <div aria-live="polite">
          <div className="studio-tour-head">
            <span className="studio-tour-count">{`${twoDigits(stepIndex + 1)} / ${twoDigits(STEP_COUNT)}`}</span>
            <h2 className="studio-tour-title">{t(`studio_nav_guide.${step.texts}_title`)}</h2>
          </div>
          <p className="studio-tour-body">{t(`studio_nav_guide.${step.texts}_body`)}</p>
        </div>
        <div className="studio-tour-actions">
          <button type="button" className="studio-tour-button" onClick={onClose}>
            {t('studio_nav_guide.disable')}
          </button>
          <button
            type="button"
            className="studio-tour-button studio-tour-button--next"
            onClick={isLast ? onClose : () => setStepIndex(stepIndex + 1)}
          >
            {t(isLast ? 'studio_nav_guide.done' : 'studio_nav_guide.next')}
          </button>
        </div>
      </div>
    </div>
  );
}
