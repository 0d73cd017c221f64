import type { MvVersionDraft } from '@/services/mv/model/clips/versionDrafts';
import type { MvWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { isStoryboardEdited } from '@/services/mv/model/generation/storyboardEdits';
import { withoutBlankTexts } from '@/services/mv/model/plans/beatSegmentPlan';
import { draftOfMetadata } from '@/services/mv/projectDraft';
import { draftOfCells } from './draftCells';
import { songDurationMs } from './selectors';
import type { WorkspaceState } from './state';
import type { VersionEditor } from './storyboardState';
import { mvText } from './texts';

export const versionDraftOf = (
  storyboard: MvStoryboard,
  { context, setting }: VersionEditor,
): MvVersionDraft => ({ storyboard, setting, ...context, updatedAt: new Date().toISOString() });

/**
 * The version in the editor, once its texts or settings have been changed. They are saved with the draft, in case
 * the page is left.
 */
export function editedVersion({ editDraft, versionEditor }: WorkspaceState): MvStoryboard | null {
  if (!editDraft || !versionEditor) return null;
  const { setting, opened, openedSetting } = versionEditor;
  const isSettingChanged = JSON.stringify(setting) !== JSON.stringify(openedSetting);
  return isSettingChanged || isStoryboardEdited(editDraft, opened) ? editDraft : null;
}

/**
 * The saved draft that the open edit would replace, since a storyboard has one draft at most. A draft of the
 * same base version is continued by the edit, and not replaced.
 */
export function otherDraftOf(state: WorkspaceState): MvVersionDraft | undefined {
  const { versionDrafts, versionEditor, editDraft } = state;
  const saved = versionDrafts[editDraft?.id ?? ''];
  if (!saved || !versionEditor) return;
  const { versionId, baseVersionId } = versionEditor.context;
  return [versionId, baseVersionId].includes(saved.versionId) ? undefined : saved;
}

/** The saved drafts with the open edit, unless that would replace another version's draft. */
export function versionDraftsOf(state: WorkspaceState): Record<string, MvVersionDraft> {
  const edited = editedVersion(state);
  const { versionDrafts, versionEditor } = state;
  return edited && versionEditor && !otherDraftOf(state)
    ? { ...versionDrafts, [edited.id]: versionDraftOf(edited, versionEditor) }
    : versionDrafts;
}

/** The draft to save. */
export function currentWorkflowDraft(state: WorkspaceState): MvWorkflowDraft {
  // While the user edits the title it may be empty, and a stored song without a title is read as no song.
  const song = state.song && {
    ...state.song,
    title: state.song.title.trim() || mvText('local_audio_fallback'),
  };
  const stored = state.project && draftOfMetadata(state.project.metadata);
  const { beatSegmentPlan: plan, initialBeatSegmentPlan } = state;
  const beatSegmentPlan = plan && withoutBlankTexts(plan, stored?.beatSegmentPlan ?? initialBeatSegmentPlan);
  return draftOfCells(
    { ...state, song, beatSegmentPlan, versionDrafts: versionDraftsOf(state) },
    stored,
    songDurationMs(state),
  );
}
