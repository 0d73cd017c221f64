import { useTranslation } from 'react-i18next';
import { isTaskActive } from '@/services/mv/model/clips/clipTask';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { askToDeleteVersion } from './versionChoice';
import type { VersionPage } from './versionPages';
import './VersionBadge.css';

interface VersionBadgeProps {
  storyboard: MvStoryboard;
  version: VersionPage;
  /** False for a storyboard's only version. */
  deletable: boolean;
}

/** A version's number and its delete button, in the upper right corner of its image. */
export function VersionBadge({ storyboard, version, deletable }: VersionBadgeProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const isSubmitting = useWorkspaceState((state) => state.clipsSubmitting);
  const isRunning = version.tasks.some(isTaskActive);
  return (
    <div className="mv-version-badge">
      <span>{t('video_version_number', { number: version.number })}</span>
      {deletable && (
        <button
          type="button"
          aria-label={t('delete_storyboard_version')}
          title={t(isRunning ? 'storyboard_version_delete_running_blocked' : 'delete_storyboard_version')}
          disabled={isSubmitting || isRunning}
          onClick={() => askToDeleteVersion(workspace, storyboard, version)}
        >
          ×
        </button>
      )}
    </div>
  );
}
