import type { MvVideoGeneration } from '@/services/mv/model/draft/videoGeneration';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { normalizeSongSubtitles } from '@/services/mv/model/timeline/subtitles';
import { normalizeClipTimeline } from '@/services/mv/model/timeline/timeline';
import { normalizeClipTransitions } from '@/services/mv/model/timeline/transitions';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import type { VersionChange } from '@/services/mv/videoGeneration';
import { deleteVersion, selectVersion } from '../clips/clipRequests';
import { versionsOf } from '../clips/selectors';
import { changeOpenProject } from '../store/projectSync';
import { watchScope } from '../store/scope';
import { songDurationMs } from '../store/selectors';
import { failureText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import { dropVersionDraft } from './versionEditor';
import { unsavedVersionId, type VersionPage } from './versionPages';

/** Takes over the editor's lists as the server has changed them, or the page's next save would undo that. */
function holdEditorLists(
  workspace: Workspace,
  change: VersionChange,
  more: Partial<MvVideoGeneration> = {},
): void {
  const { project } = workspace.get();
  const draft = project && draftOfMetadata(project.metadata);
  const timeline = normalizeClipTimeline(change.timeline);
  const transitions = normalizeClipTransitions(change.transitions, timeline);
  const workflowDraft = {
    ...draft,
    videoGeneration: { ...draft?.videoGeneration, timeline, transitions, ...more },
  };
  changeOpenProject(workspace, { metadata: { ...project?.metadata, workflowDraft } });
}

/** A failure is shown on the clip error line. */
export async function selectStoryboardVersion(
  workspace: Workspace,
  storyboard: MvStoryboard,
  versionId: string,
): Promise<void> {
  await selectVersion(workspace, storyboard.id, versionId, (change) => {
    holdEditorLists(workspace, change);
    if (change.reset)
      workspace.set({ versionUpdatedSequence: change.storyboardSequence || storyboard.sequence });
  }).catch(() => null);
}

export const askToDeleteVersion = (
  workspace: Workspace,
  storyboard: MvStoryboard,
  { id, number }: VersionPage,
): void =>
  workspace.set({
    pendingVersionDeletion: {
      storyboardId: storyboard.id,
      storyboardSequence: storyboard.sequence,
      version: { id, number },
    },
  });

export async function deleteStoryboardVersion(workspace: Workspace): Promise<void> {
  const { pendingVersionDeletion, versionDrafts } = workspace.get();
  if (!pendingVersionDeletion) return;
  const { storyboardId, storyboardSequence, version } = pendingVersionDeletion;
  const isCurrent = watchScope(workspace);
  workspace.set({ pendingVersionDeletion: null, storyboardError: '' });

  const draft = versionDrafts[storyboardId];
  if (unsavedVersionId(versionsOf(workspace.get(), storyboardId), draft) === version.id) {
    const failure = await dropVersionDraft(workspace, storyboardId);
    if (failure && isCurrent())
      workspace.set({ storyboardError: failureText(failure, 'storyboard_version_delete_failed') });
    return;
  }
  try {
    await deleteVersion(workspace, storyboardId, version.id, (change) => {
      const { [storyboardId]: own, ...others } = workspace.get().versionDrafts;
      // If the page was left during the version's submission, its draft still exists.
      if (own && [own.baseVersionId, own.versionId].includes(version.id))
        workspace.set({ versionDrafts: others });
      const subtitles = normalizeSongSubtitles(change.subtitles, songDurationMs(workspace.get()));
      holdEditorLists(workspace, change, { subtitles });
      if (change.reset) workspace.set({ versionUpdatedSequence: storyboardSequence });
    });
  } catch (error) {
    if (isCurrent())
      workspace.set({ storyboardError: failureText(error, 'storyboard_version_delete_failed') });
  }
}
