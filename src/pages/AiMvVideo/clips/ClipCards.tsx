/*
 * Draws the cards in a storyboard's row: one for a shot that has no version yet, and one for each
 * version that exists. Both take their settings from settingFor and share the same head, so a
 * waiting shot and a rendered one look alike. A version card also starts work, since it can select
 * its version or retry a failed task, and it follows the result through the workspace instead of
 * keeping a copy.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvVideoPlayer } from '@/components/media/MvVideoPlayer/MvVideoPlayer';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import { MvSceneThumb } from '@/features/mv/MvSceneThumb';
import { withReturnedPrice } from '@/services/membership/errors';
import type { MvClipTaskStatus } from '@/services/mv/model/clips/clipTask';
import type { MvStoryboardVersion } from '@/services/mv/model/clips/versions';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { ActionButton } from '../controls/ActionButton';
import { failureText } from '../store/texts';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { DetailRows } from '../storyboards/DetailRows';
import { ShotFrame } from '../storyboards/ShotFrame';
import { VersionBadge } from '../versions/VersionBadge';
import { selectStoryboardVersion } from '../versions/versionChoice';
import { retryTask } from './clipRequests';
import { settingFor } from './selectors';
import { modelLine, summarizeVersion } from './versionSummary';
import './ClipCards.css';

/**
 * What both cards need. The image may be missing, and is passed on as undefined.
 */
export interface ClipCardProps {
  storyboard: MvStoryboard;
  imageUrl: string | undefined;
  aspectRatio: string;
}

/**
 * The status serves twice, as the data attribute for the styles and as the end of the text key:
 * "failed" gives video_status_failed. "idle" and "unselected" are no task states and come from the
 * waiting card.
 */
function CardHead({ title, status }: { title: string; status: MvClipTaskStatus | 'idle' | 'unselected' }) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <header className="mv-clip-card-head">
      <h4>{title}</h4>
      <span data-status={status}>{t(`video_status_${status}`)}</span>
    </header>
  );
}

/** A storyboard that has no version yet. */
export function WaitingCard({ storyboard, imageUrl }: ClipCardProps) {
  const setting = useWorkspaceState((state) => settingFor(state, storyboard));
  // The check for the selection comes first: during a submission, a shot that was left out still
  // shows "unselected" while the selected ones show "queued".
  const status = useWorkspaceState((state) => {
    if (!state.selectedStoryboards.includes(storyboard.id)) return 'unselected';
    return state.clipsSubmitting ? 'queued' : 'idle';
  });
  return (
    <article className="mv-clip-card" aria-label={storyboard.title}>
      <ShotFrame sequence={storyboard.sequence}>
        <MvSceneImage src={imageUrl} alt={storyboard.title} />
      </ShotFrame>
      <div className="mv-clip-card-body">
        <CardHead title={storyboard.title} status={status} />
        <small>{modelLine(setting)}</small>
      </div>
    </article>
  );
}

/**
 * The row decides both flags, because they depend on the storyboard's other versions.
 */
interface VersionCardProps extends ClipCardProps {
  version: MvStoryboardVersion;
  isSelected: boolean;
  deletable: boolean;
}

/**
 * Video and status are looked at separately. A video brings the player and the select button, a
 * failed latest task brings the retry button and the error, and a version with both shows all of
 * these.
 */
export function VersionCard({
  storyboard,
  imageUrl,
  aspectRatio,
  version,
  isSelected,
  deletable,
}: VersionCardProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  // Kept in the card, so that only the button that was pressed is blocked while its request runs.
  const [isChoosing, setChoosing] = useState(false);
  const setting = useWorkspaceState((state) => settingFor(state, storyboard));
  // The latest task drives status, retry and error. The remaining texts stay together in summary,
  // which also keeps its modelLine apart from the imported function of that name.
  const {
    latestTask: task,
    videoUrl,
    title,
    rows,
    ...summary
  } = summarizeVersion(version, storyboard, setting);
  // Comes from the workspace, where retryTask marks the id, so the button stays blocked even if
  // the card is mounted anew.
  const isRetrying = useWorkspaceState((state) => state.retryingTaskIds.includes(task.id));

  // Blocks the button before the request starts, so that a second press cannot send the same
  // choice again. The selected state itself arrives through the isSelected prop.
  async function choose(): Promise<void> {
    setChoosing(true);
    await selectStoryboardVersion(workspace, storyboard, version.id);
    setChoosing(false);
  }

  return (
    <article className="mv-clip-card" aria-label={title} data-selected={isSelected}>
      <ShotFrame sequence={storyboard.sequence}>
        {videoUrl ? (
          <MvVideoPlayer
            src={videoUrl}
            poster={imageUrl}
            title={title}
            aspectRatio={aspectRatio}
            preload="metadata"
            initialPlaceholder={<MvSceneThumb tone="signal" />}
          />
        ) : (
          <MvSceneImage src={imageUrl} alt={title} />
        )}
        <VersionBadge storyboard={storyboard} version={version} deletable={deletable} />
      </ShotFrame>
      <div className="mv-clip-card-body">
        <CardHead title={title} status={task.status} />
        <p className="mv-clip-card-text">{summary.text}</p>
        <small>
          <b>{summary.modelLine}</b>
          {summary.settingsLine}
        </small>
        {rows.length > 0 && (
          <details>
            <summary>{t('video_version_details')}</summary>
            <DetailRows rows={rows} />
          </details>
        )}
        <div className="mv-clip-card-actions">
          <span>{t(isSelected ? 'selected_video_version' : 'unselected_video_version')}</span>
          {videoUrl && (
            <ActionButton small primary={!isSelected} disabled={isSelected || isChoosing} onClick={choose}>
              {t(isSelected ? 'selected_video_version' : 'select_video_version')}
            </ActionButton>
          )}
          {task.status === 'failed' && (
            <ActionButton small disabled={isRetrying} onClick={() => retryTask(workspace, task.id)}>
              {t(isRetrying ? 'video_status_queued' : 'retry')}
            </ActionButton>
          )}
        </div>
        {task.status === 'failed' && (
          <ErrorLine
            text={withReturnedPrice(failureText(task.error_message, 'video_task_failed'), 'points')}
          />
        )}
      </div>
    </article>
  );
}
