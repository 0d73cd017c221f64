import { useTranslation } from 'react-i18next';
import { PREMIUM_MV_MODES } from '@/services/mv/model/oneClickMv';
import { StepCard } from './StepCard';
import './Guide.css';

const STEPS = [1, 2, 3] as const;

export function Guide() {
  const { t } = useTranslation('viduVideo');
  return (
    <StepCard number={2} title={t('one_click_mv_guide_title')} description={t('one_click_mv_guide_desc')}>
      <ol className="one-click-guide">
        {STEPS.map((step) => (
          <li key={step}>
            <strong>{t(`one_click_mv_guide_step_${step}_title`)}</strong>{' '}
            {t(`one_click_mv_guide_step_${step}_desc`)}
          </li>
        ))}
      </ol>
      <dl className="one-click-rules">
        {PREMIUM_MV_MODES.map((mode) => (
          <div key={mode}>
            <dt>{t(`premium_mv_${mode}`)}</dt>
            <dd>{t(`one_click_mv_mode_${mode}_detail`)}</dd>
          </div>
        ))}
      </dl>
    </StepCard>
  );
}
