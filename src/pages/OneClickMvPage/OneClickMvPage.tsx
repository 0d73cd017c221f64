import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { MvPage } from '@/features/mv/MvPage';
import { MvPageHeader } from '@/features/mv/MvPageHeader';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { creationTime, RefreshButton, TaskCard, TaskGrid } from '@/features/videoModel/TaskCard';
import { useViduTasks } from '@/features/videoModel/useViduTasks';
import { ONE_CLICK_RESOLUTION, PREMIUM_MV_MODES } from '@/services/mv/model/oneClickMv';
import type { ViduTask } from '@/services/mv/model/vidu';
import { Guide } from './Guide';
import { SetupForm } from './SetupForm';
import { StepCard } from './StepCard';
import './OneClickMvPage.css';

export default function OneClickMvPage() {
  const { t } = useTranslation('viduVideo');
  const navigate = useNavigate();
  const service = useViduTasks('one_click_mv');
  const finished = service.tasks.filter((task) => task.status === 'succeeded' && task.output_url);

  return (
    <>
      <MvPage className="one-click-page">
        <MvPageHeader
          kicker={t('one_click_mv_kicker')}
          title={t('one_click_mv_title')}
          intro={t('one_click_mv_intro')}
        >
          <span className="one-click-mark" aria-hidden="true">
            MV
          </span>
        </MvPageHeader>
        <p className="one-click-contract">
          <strong>{t('one_click_mv_single_output_title')}</strong> {t('one_click_mv_single_output_desc')}
        </p>
        {service.loading ? (
          <p className="one-click-loading ai-mv-hint" role="status">
            {t('one_click_mv_loading')}
          </p>
        ) : (
          <>
            <SetupForm service={service} />
            <Guide />
          </>
        )}
        {finished.length > 0 && (
          <StepCard
            number={3}
            title={t('one_click_mv_results_title')}
            description={t('one_click_mv_results_desc')}
            action={<RefreshButton disabled={service.loading} onClick={service.refresh} />}
          >
            <TaskGrid>
              {finished.map((task) => (
                <FinalVideo key={task.id} task={task} />
              ))}
            </TaskGrid>
          </StepCard>
        )}
      </MvPage>
      <BackWithVault accent="gold" onBack={() => navigate('/ai-mv-video')} />
    </>
  );
}

function FinalVideo({ task }: { task: ViduTask }) {
  const { t } = useTranslation('viduVideo');
  const mode = PREMIUM_MV_MODES.find((known) => known === task.settings?.premium_mv_mode) ?? 'perform';
  const modeLabel = t(`premium_mv_${mode}`);
  return (
    <TaskCard
      task={task}
      title={task.settings?.title || modeLabel}
      subtitle={[modeLabel, ONE_CLICK_RESOLUTION, creationTime(task)].filter(Boolean).join(' · ')}
      footer={<span className="one-click-badge">{t('one_click_mv_single_output_badge')}</span>}
    />
  );
}
