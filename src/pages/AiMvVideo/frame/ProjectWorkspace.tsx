import type { ComponentType } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useArrivalFocus } from '@/lib/react/useArrivalFocus';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { MV_STEPS, type MvStep } from '@/services/mv/model/project/steps';
import { AiMvGenerationStep } from '../clips/AiMvGenerationStep';
import { PinnedErrorLine } from '../controls/PinnedErrorLine';
import { AiMvScriptStep } from '../scripts/AiMvScriptStep';
import { MvScriptStepDialogs } from '../scripts/MvScriptStepDialogs';
import { SongStep } from '../song/SongStep';
import { retryOpening } from '../store/hydrate';
import { goToStep, PAGE_ELEMENT_ID } from '../store/navigation';
import { maxReachableStep } from '../store/selectors';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { AiMvStoryboardStep } from '../storyboards/AiMvStoryboardStep';
import { QuestionDialog } from './QuestionDialog';
import { ScenePreview } from './ScenePreview';
import { UnsentWorkDialog } from './UnsentWorkDialog';
import './ProjectWorkspace.css';

/** Each component connects the views and dialogs of a step to the store. */
const STEP_PANELS: Record<MvStep, ComponentType> = {
  1: SongStep,
  2: AiMvScriptStep,
  3: AiMvStoryboardStep,
  4: AiMvGenerationStep,
};

export function ProjectWorkspace() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { name, step, reachableStep, draftStatus, isUnread, pageError } = useWorkspaceState((state) => ({
    name: state.project?.name,
    step: state.step,
    reachableStep: maxReachableStep(state),
    draftStatus: state.draftStatus,
    // Only projects that were opened before have their draft in the list.
    isUnread: state.draftStatus !== 'loaded' && !state.project?.metadata.workflowDraft,
    pageError: state.pageError,
  }));
  const Panel = STEP_PANELS[step];
  const isLoading = draftStatus === 'loading';
  const retry = () => retryOpening(workspace);
  useArrivalFocus(step, () => document.querySelector(`#${PAGE_ELEMENT_ID} h2`));
  useRetryOnWake(draftStatus === 'loadFailed', retry);

  function content() {
    if (draftStatus === 'loadFailed') return <LoadFailed text={t('project_load_error')} onRetry={retry} />;
    if (isUnread)
      return (
        <p className="ai-mv-hint ai-mv-workspace-loading" role="status">
          {t('project_opening')}
        </p>
      );
    // Disabled while loading, because the full project overwrites anything that is entered before it arrives.
    return (
      <div className="ai-mv-workspace-panel" aria-busy={isLoading} inert={isLoading}>
        <Panel />
      </div>
    );
  }

  return (
    <>
      <h1 className="ai-mv-workspace-title">
        <span dir="auto">{name}</span> <small className="ai-mv-kicker">{t('project_title_suffix')}</small>
      </h1>
      <PinnedErrorLine text={pageError} />
      <nav className="ai-mv-steps" aria-label={t('flow_aria')}>
        {MV_STEPS.map(({ id, titleKey }) => (
          <button
            key={id}
            type="button"
            className="ai-mv-steps-button"
            aria-current={id === step && !isUnread ? 'step' : undefined}
            disabled={id > reachableStep || isUnread}
            onClick={() => goToStep(workspace, id)}
          >
            <span className="ai-mv-steps-number">{id}</span> {t(titleKey)}
          </button>
        ))}
      </nav>
      {content()}
      <QuestionDialog />
      <UnsentWorkDialog />
      <MvScriptStepDialogs />
      <ScenePreview />
    </>
  );
}
