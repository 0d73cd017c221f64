import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { formatPointsCost } from '@/services/membership/prices';
import { estimateClipCost } from '@/services/mv/model/clips/clipRequest';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { countStoryboardImages } from '@/services/mv/model/plans/branchProductionPlan';
import { usePrices } from '../controls/usePrices';
import { useCells, useWorkspaceState } from '../store/useWorkspace';

const FRAMES_ACTION = 'mv.storyboard.generate';

export interface ShotPrices {
  /** The price of designing all storyboards anew. */
  ofDesign: string;
  /** The price of generating a storyboard's frames again. */
  ofFrames(storyboard: MvStoryboard): string;
  /** The sum of the clips' prices, each rounded. Empty without clips, or if the price of one is unknown. */
  ofClips(settings: readonly MvClipSetting[]): string;
}

/** The result keeps its identity until a price changes, so that the cards don't render again. */
export function useShotPrices(): ShotPrices {
  const { language } = useTranslation('aiMvVideo').i18n;
  const { storyboardImageModel, videoModels } = useCells('storyboardImageModel', 'videoModels');
  const imageCount = useWorkspaceState((state) =>
    countStoryboardImages(state.branchProductionPlan, state.beatSegmentPlan),
  );
  const prices = usePrices();
  const oneFrame = prices.ofImages(FRAMES_ACTION, storyboardImageModel);
  const twoFrames = prices.ofImages(FRAMES_ACTION, storyboardImageModel, 2);
  const ofDesign = prices.ofImages(FRAMES_ACTION, storyboardImageModel, imageCount);
  const multiplier = prices.multiplierOf('mv.video.clip.generate');

  return useMemo(
    () => ({
      ofDesign,
      ofFrames: (storyboard) => (storyboard.generation_mode === 'first_last_frame' ? twoFrames : oneFrame),
      ofClips(settings) {
        if (multiplier === undefined) return '';
        const costs = settings.map(
          (setting) => estimateClipCost(setting, videoModels, multiplier) ?? Number.NaN,
        );
        const total = costs.reduce((sum, cost) => sum + cost, 0);
        return costs.length > 0 ? formatPointsCost(total, { language }) : '';
      },
    }),
    [ofDesign, oneFrame, twoFrames, multiplier, videoModels, language],
  );
}
