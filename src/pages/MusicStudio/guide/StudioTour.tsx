import { useTranslation } from 'react-i18next';
import { GuidedTour } from '@/components/overlays/GuidedTour/GuidedTour';
import { twoDigits } from '@/lib/numbers';
import { MUSIC_STUDIO_GUIDE_STEPS } from './steps';
import './StudioTour.css';

export function StudioTour({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('music');
  return (
    <GuidedTour
      className="studio-tour"
      label={t('studio_nav_guide.dialog_label')}
      steps={MUSIC_STUDIO_GUIDE_STEPS}
      texts={{
        skip: t('studio_nav_guide.disable'),
        next: t('studio_nav_guide.next'),
        done: t('studio_nav_guide.done'),
      }}
      onClose={onClose}
    >
      {({ texts }, index) => (
        <>
          <div className="studio-tour-head">
            <span className="studio-tour-count">
              {`${twoDigits(index + 1)} / ${twoDigits(MUSIC_STUDIO_GUIDE_STEPS.length)}`}
            </span>
            <h2 className="studio-tour-title">{t(`studio_nav_guide.${texts}_title`)}</h2>
          </div>
          <p className="studio-tour-body">{t(`studio_nav_guide.${texts}_body`)}</p>
        </>
      )}
    </GuidedTour>
  );
}
