/*
 * Shows the step in which the shots become videos: a head with the progress and the way to the
 * editor, the messages, and one row of versions for each storyboard. It reads the workspace and
 * passes each row its storyboard, image and aspect ratio, while the rows look up their versions
 * themselves. Requests start in the cards and dialogs below, and their failures come back here
 * through clipError.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LineIcon } from '@/components/media/LineIcon';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { selectVersionTasks } from '@/services/mv/model/clips/versions';
import { ActionButton } from '../controls/ActionButton';
import { PinnedErrorLine } from '../controls/PinnedErrorLine';
import { StepHeading } from '../controls/StepSection';
import { goToStep, scrollWorkspaceToTop } from '../store/navigation';
import type { WorkspaceState } from '../store/state';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { VersionDialogs } from '../versions/VersionDialogs';
import { ShotVersions } from './ShotVersions';
import { versionHistory } from './selectors';
import './AiMvGenerationStep.css';

/**
 * Both ids are encoded because they become part of a URL. A missing one leaves its place empty.
 */
const editorPath = ({ project }: WorkspaceState): string =>
  `/ai-mv-video/editor/${encodeURIComponent(project?.id ?? '')}?branch=${encodeURIComponent(project?.activeBranchId ?? '')}`;

/**
 * Counts storyboards, not versions, so a shot with three versions adds at most one. If three of
 * four shots have a task for their selected version, the head shows 3/4 and the bar 75%.
 */
function finishedCount(state: WorkspaceState): number {
  const selectedTasks = selectVersionTasks(versionHistory(state), state.selectedVersionIds);
  return state.storyboards.filter(({ id }) => selectedTasks.has(id)).length;
}

/**
 * The rows are sorted by sequence on a copy, since sorting in place would reorder the workspace's
 * own list.
 */
export function AiMvGenerationStep() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const navigate = useNavigate();
  const { storyboards, videoServiceConfigured, clipError, clipsLoading } = useCells(
    'storyboards',
    'videoServiceConfigured',
    'clipError',
    'clipsLoading',
  );
  const finished = useWorkspaceState(finishedCount);
  // An empty string also passes to the next choice: the workspace's ratio, then the project's,
  // then 16:9.
  const aspectRatio = useWorkspaceState((state) => state.aspectRatio || state.project?.ratio || '16:9');
  // The addresses are looked up by storyboard id, and a row may get none.
  const { displayUrls } = useMvProxiedImages(storyboards);
  // The empty list keeps this to the opening of the step. Otherwise each update would pull the
  // user back to the top.
  useEffect(scrollWorkspaceToTop, []);

  return (
    <section className="mv-clips" data-portrait={aspectRatio === '9:16'}>
      <StepHeading as="h2" number={4} title={t('step_generation')} />
      <header className="mv-clips-head">
        <h3>
          <small className="ai-mv-kicker">{t('generation_status')}</small> {t('shot_video_tasks')}
        </h3>
        <output>{`${finished}/${storyboards.length}`}</output>
        <span
          className="mv-clips-progress"
          style={{ backgroundSize: `${(finished / storyboards.length) * 100}%` }}
        />
        <button
          type="button"
          className="button button--primary"
          onClick={() => navigate(editorPath(workspace.get()))}
        >
          <LineIcon path="M3 7h11v4H3zM9 14h12v4H9zM17.5 3v7" />
          {t('mv_editor_title')}
        </button>
      </header>
      <ErrorLine text={videoServiceConfigured ? '' : t('video_service_unavailable')} />
      <PinnedErrorLine text={clipError} />
      {clipsLoading && (
        <p className="ai-mv-hint" role="status">
          {t('video_tasks_loading')}
        </p>
      )}
      {[...storyboards]
        .sort((a, b) => a.sequence - b.sequence)
        .map((storyboard) => (
          <ShotVersions
            key={storyboard.id}
            storyboard={storyboard}
            imageUrl={displayUrls[storyboard.id]}
            aspectRatio={aspectRatio}
          />
        ))}
      <ActionButton onClick={() => goToStep(workspace, 3)}>{t('back_to_storyboard')}</ActionButton>
      <VersionDialogs />
    </section>
  );
}
