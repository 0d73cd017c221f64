/*
 * Chooses between a progress line, nothing and an empty-state block from the generation input, the
 * loading flag and the number of storyboards. A failed or stalled design overrides the progress
 * line. Only such a problem adds a retry button, which starts generateStoryboards again.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { isStoryboardGenerationStalled } from '@/services/mv/model/generation/generationInput';
import { ActionButton } from '../controls/ActionButton';
import { storyboardActivity, storyboardDesignPending } from '../store/selectors';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { generateStoryboards } from './actions/generateStoryboards';

const EMPTY_TEXTS = {
  failed: ['storyboard_generation_failed_title', 'storyboard_generation_failed_hint'],
  stalled: ['storyboard_generation_stalled_title', 'storyboard_generation_stalled_hint'],
  none: ['storyboard_empty_title', 'storyboard_empty_hint'],
} as const;

/** Shows that the storyboards are being designed, or why there are none. */
export function DesignStatus({ price }: { price: string }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { input, isLoading, isPending, isActive, isEmpty } = useWorkspaceState((state) => ({
    input: state.storyboardGenerationInput,
    isLoading: state.storyboardLoading,
    isPending: storyboardDesignPending(state),
    isActive: storyboardActivity(state),
    isEmpty: state.storyboards.length === 0,
  }));
  // A recorded failure wins over a stall. The check is repeated when the input or the loading flag
  // changes, not on other renders.
  const problem = useMemo(() => {
    if (input?.status === 'failed') return 'failed';
    return isStoryboardGenerationStalled(input, isLoading) ? 'stalled' : null;
  }, [input, isLoading]);

  if (isActive && !problem) {
    return (
      <p className="mv-shots-working" role="status">
        {t('storyboard_design_generating')}
      </p>
    );
  }
  // Existing storyboards or a running request hide the block even if there is a problem, but a
  // pending design hides it only without one. So a failed input with no storyboards and no loading
  // reaches the "failed" texts.
  if (!isEmpty || isLoading || (isPending && !problem)) return null;
  const [titleKey, hintKey] = EMPTY_TEXTS[problem ?? 'none'];
  return (
    <div className="mv-shots-empty">
      <h3>{t(titleKey)}</h3>
      <p>{t(hintKey)}</p>
      {problem && (
        <ActionButton primary price={price} onClick={() => generateStoryboards(workspace)}>
          {t('retry_storyboard_generation')}
        </ActionButton>
      )}
    </div>
  );
}
