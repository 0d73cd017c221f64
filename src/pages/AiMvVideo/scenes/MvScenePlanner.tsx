import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { ActionButton } from '../controls/ActionButton';
import { PinnedErrorLine } from '../controls/PinnedErrorLine';
import { StepSection } from '../controls/StepSection';
import type { Prices } from '../controls/usePrices';
import { VaultImagePicker } from '../controls/VaultImagePicker';
import { sceneImageId, sceneImageItems } from '../store/sceneImages';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { SceneCard } from './SceneCard';
import {
  confirmSceneCandidate,
  confirmSceneFromVault,
  generateSceneAsset,
  generateScenePlan,
} from './sceneRequests';
import { canPlanScenes, isScenePlannerDisabled } from './sceneRules';

export function MvScenePlanner({ prices }: { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const {
    scenePlan: plan,
    sceneAssetCandidates: candidates,
    sceneAssetsNeedReview: needsReview,
    productionLoading: loading,
    ...cells
  } = useCells(
    'scenePlan',
    'sceneAssetCandidates',
    'sceneAssetsNeedReview',
    'characterAssetsNeedReview',
    'sceneImageModel',
    'sceneVaultTarget',
    'busySceneStateIds',
    'productionLoading',
    'productionError',
    'aspectRatio',
  );
  const canGenerate = useWorkspaceState(canPlanScenes);
  const disabled = useWorkspaceState(isScenePlannerDisabled) || loading;
  const images = useMvProxiedImages(useMemo(() => sceneImageItems(plan, candidates), [plan, candidates]));
  const planLabel = plan ? 'scene_plan_regenerate' : 'scene_plan_generate';

  return (
    <StepSection number={4} title={t('scene_plan_title')}>
      {needsReview && (
        <p className="mv-step-notice">
          {/* A changed script has the leads reviewed, too. */}
          {t(cells.characterAssetsNeedReview ? 'script_assets_review_notice' : 'scenes_review_notice')}
        </p>
      )}
      <PinnedErrorLine text={cells.productionError} />
      <MvImageModelSelect
        value={cells.sceneImageModel}
        disabled={disabled}
        onChange={(sceneImageModel) => workspace.set({ sceneImageModel })}
      />
      {(!plan || needsReview) && (
        <ActionButton
          primary={!plan}
          disabled={disabled || !canGenerate}
          onClick={() => generateScenePlan(workspace)}
        >
          {t(loading ? 'scene_planning' : planLabel)}
        </ActionButton>
      )}
      {plan?.locations.flatMap((location, index) =>
        location.states.map((state) => (
          <SceneCard
            key={state.state_id}
            location={location}
            position={index + 1}
            state={state}
            candidates={candidates[state.state_id] ?? []}
            images={images}
            portrait={cells.aspectRatio === '9:16'}
            busy={cells.busySceneStateIds.includes(state.state_id)}
            disabled={disabled}
            price={prices.ofImages('mv.scene.regenerate', cells.sceneImageModel)}
            onOpenImage={() => workspace.set({ scenePreviewId: sceneImageId(state.state_id) })}
            onGenerate={() => generateSceneAsset(workspace, state.state_id)}
            onReuse={(candidate) => confirmSceneCandidate(workspace, state.state_id, candidate)}
            onOpenVault={() => workspace.set({ sceneVaultTarget: state.state_id })}
          />
        )),
      )}
      {cells.sceneVaultTarget && (
        <VaultImagePicker
          title={t('scene_vault_picker_title')}
          confirmLabel={t('scene_use_vault_asset')}
          prioritizeMv
          onPick={(imageId, source) => confirmSceneFromVault(workspace, imageId, source)}
          onClose={() => workspace.set({ sceneVaultTarget: '' })}
        />
      )}
    </StepSection>
  );
}
