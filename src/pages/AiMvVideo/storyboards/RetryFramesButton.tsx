/*
 * Offers to make the frames of one storyboard again, with their price on the button, and hands the
 * order to retryStoryboardImage.
 */
import { useTranslation } from 'react-i18next';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { ActionButton } from '../controls/ActionButton';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { retryStoryboardImage } from './actions/adjustStoryboard';
import type { ShotPrices } from './useShotPrices';

interface RetryFramesButtonProps {
  storyboard: MvStoryboard;
  prices: ShotPrices;
  small?: boolean;
}

export function RetryFramesButton({ storyboard, prices, small }: RetryFramesButtonProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  // The same id list is marked by adjustStoryboard, so a running adjustment of this shot also
  // disables the button and shows the "retrying" label.
  const isRetrying = useWorkspaceState((state) => state.retryingStoryboardIds.includes(storyboard.id));
  return (
    <ActionButton
      small={small}
      price={prices.ofFrames(storyboard)}
      disabled={isRetrying}
      onClick={() => retryStoryboardImage(workspace, storyboard)}
    >
      {t(isRetrying ? 'retrying' : 'retry_image')}
    </ActionButton>
  );
}
