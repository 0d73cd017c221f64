import { useTranslation } from 'react-i18next';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { isStoryboardGenerationStalled } from '@/services/mv/model/generation/generationInput';
import { countStoryboardImages } from '@/services/mv/model/plans/branchProductionPlan';
import { ActionButton } from '../controls/ActionButton';
import type { Prices } from '../controls/usePrices';
import { areScenesSettled, canPlanScenes } from '../scenes/sceneRules';
import { scriptPageInteractionDisabled } from '../store/selectors';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { generateStoryboards } from '../storyboards/actions/generateStoryboards';

/** The button that leads to the third step, shown when everything in the second is confirmed. */
export function StoryboardEntry({ prices }: { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { isShown, model, imageCount, loading, disabled } = useWorkspaceState((state) => ({
    isShown: canPlanScenes(state) && areScenesSettled(state),
    model: state.storyboardImageModel,
    imageCount: countStoryboardImages(state.branchProductionPlan, state.beatSegmentPlan),
    loading: state.storyboardLoading,
    // An order that was given up without an answer is repeated with this button.
    disabled:
      scriptPageInteractionDisabled(state) &&
      !isStoryboardGenerationStalled(state.storyboardGenerationInput, state.storyboardLoading),
  }));
  if (!isShown) return null;

  const points = prices.ofImages('mv.storyboard.generate', model, imageCount);
  const total = prices.knowsImagePrice(model) ? t('mv_storyboard_total_cost', { points }) : points;
  return (
    <div className="mv-storyboard-entry">
      <MvImageModelSelect
        value={model}
        disabled={disabled}
        onChange={(storyboardImageModel) => workspace.set({ storyboardImageModel })}
      />
      <ActionButton
        primary
        aria-label={t('aria_enter_storyboard')}
        price={imageCount > 0 ? total : ''}
        disabled={disabled}
        onClick={() => generateStoryboards(workspace)}
      >
        {t(loading ? 'generating_storyboards' : 'generate_storyboard')}
      </ActionButton>
      <p className="mv-step-note">{t('mv_storyboard_cost_hint')}</p>
    </div>
  );
}
