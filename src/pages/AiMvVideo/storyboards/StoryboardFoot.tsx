/*
 * Ends the storyboard step with a reset button, an order button for the selected clips and, once
 * videos exist or are rendering, a link to the fourth step. Counts, price and progress are derived
 * from the workspace in one selector, while the wait before the reset question is local state.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { needsFirstVideo } from '@/services/mv/model/clips/clipRequest';
import { hasVideo, isRendering, settingFor, versionsOf } from '../clips/selectors';
import { submitSelectedClips } from '../clips/submitSelectedClips';
import { ActionButton } from '../controls/ActionButton';
import { goToStep } from '../store/navigation';
import type { WorkspaceState } from '../store/state';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { askToResetStoryboards } from './actions/generateStoryboards';
import { selectedReadyStoryboards } from './actions/selection';
import type { ShotPrices } from './useShotPrices';

/**
 * Rendering takes precedence: with one finished shot and one still rendering the answer is
 * 'running'. It is null when no shot has either.
 */
function videoProgress(state: WorkspaceState): 'running' | 'finished' | null {
  const ids = state.storyboards.map(({ id }) => id);
  if (ids.some((id) => isRendering(state, id))) return 'running';
  return ids.some((id) => hasVideo(state, id)) ? 'finished' : null;
}

/** The buttons that leave the step: back with a reset, or on to the clips. */
export function StoryboardFoot({ prices }: { prices: ShotPrices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const [isPreparing, setPreparing] = useState(false);
  // Count and price come from the same filtered list, so they agree. A selected shot that no
  // longer needs a first video adds to neither, and if none is due, the order button is disabled.
  const { clipCount, price, isSubmitting, videos } = useWorkspaceState((state) => {
    const due = selectedReadyStoryboards(state).filter(({ id }) => needsFirstVideo(versionsOf(state, id)));
    return {
      clipCount: due.length,
      price: prices.ofClips(due.map((shot) => settingFor(state, shot))),
      isSubmitting: state.clipsSubmitting,
      videos: videoProgress(state),
    };
  });

  const idleLabel = clipCount > 0 ? 'generate_video_with_cost' : 'generate_video';
  const label = isSubmitting ? 'submitting_video_tasks' : idleLabel;

  // Resetting first reloads the clip tasks and only then opens the question. The flag blocks a
  // second click during that wait; the reset itself happens later, from the question.
  async function askToReset(): Promise<void> {
    setPreparing(true);
    await askToResetStoryboards(workspace);
    setPreparing(false);
  }

  return (
    <footer className="mv-shots-foot">
      <ActionButton disabled={isSubmitting || isPreparing} onClick={askToReset}>
        {t('reset_storyboard')}
      </ActionButton>
      <ActionButton
        primary
        aria-label={t('aria_enter_generation')}
        disabled={clipCount === 0 || isSubmitting}
        onClick={() => submitSelectedClips(workspace)}
      >
        {t(label, { points: price || t('video_cost_pending') })}
      </ActionButton>
      <small>{t('reset_storyboard_hint')}</small>
      {videos && (
        <div className="mv-shots-videos">
          <span role="status">{t(`shot_videos_${videos}`)}</span>
          <ActionButton small onClick={() => goToStep(workspace, 4)}>
            {t('shot_videos_open')}
          </ActionButton>
        </div>
      )}
    </footer>
  );
}
