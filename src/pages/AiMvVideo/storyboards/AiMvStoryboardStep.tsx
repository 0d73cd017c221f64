import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { StepHeading } from '../controls/StepSection';
import { MaterialPicker } from '../materials/MaterialPicker';
import { MaterialThumbnails } from '../materials/MaterialThumbnails';
import { UsedMaterialsDialog } from '../materials/UsedMaterialsDialog';
import { scrollWorkspaceToTop } from '../store/navigation';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { VersionDialogs } from '../versions/VersionDialogs';
import { ContextStrip } from './ContextStrip';
import { DesignStatus } from './DesignStatus';
import { AdjustmentChoice } from './detail/AdjustmentChoice';
import { MvStoryboardDetailDialog } from './detail/MvStoryboardDetailDialog';
import { SelectionBar } from './SelectionBar';
import { StoryboardCards } from './StoryboardCards';
import { StoryboardErrorLine } from './StoryboardErrorLine';
import { StoryboardFoot } from './StoryboardFoot';
import { useShotPrices } from './useShotPrices';
import './AiMvStoryboardStep.css';

export function AiMvStoryboardStep() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { storyboards, storyboardImageModel, storyboardLoading, aspectRatio } = useCells(
    'storyboards',
    'storyboardImageModel',
    'storyboardLoading',
    'aspectRatio',
  );
  const images = useMvProxiedImages(storyboards);
  const prices = useShotPrices();
  useEffect(scrollWorkspaceToTop, []);

  return (
    <MaterialThumbnails storyboards={storyboards}>
      <section className="mv-shots" data-portrait={aspectRatio === '9:16'}>
        <StepHeading as="h2" number={3} title={t('step_storyboard')} />
        <ContextStrip />
        <MvImageModelSelect
          value={storyboardImageModel}
          disabled={storyboardLoading}
          onChange={(model) => workspace.set({ storyboardImageModel: model })}
        />
        <StoryboardErrorLine />
        <DesignStatus price={prices.ofDesign} />
        {storyboards.length > 0 && (
          <>
            <SelectionBar />
            <StoryboardCards storyboards={storyboards} images={images} prices={prices} />
            <StoryboardFoot prices={prices} />
          </>
        )}
      </section>
      <MvStoryboardDetailDialog images={images} prices={prices} />
      <AdjustmentChoice prices={prices} />
      <UsedMaterialsDialog />
      <MaterialPicker />
      <VersionDialogs />
    </MaterialThumbnails>
  );
}
