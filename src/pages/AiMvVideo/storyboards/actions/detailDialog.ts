import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { isStoryboardEdited, type StoryboardEdit } from '@/services/mv/model/generation/storyboardEdits';
import { hasVideo, versionsOf } from '../../clips/selectors';
import { parseTags, tagsText } from '../../controls/tags';
import { editedVersion, otherDraftOf } from '../../store/draft';
import { keptEdit } from '../../store/keptEdit';
import type { WorkspaceState } from '../../store/state';
import { NO_STORYBOARD_DETAIL } from '../../store/storyboardState';
import type { Workspace } from '../../store/workspace';
import { endedEdit, isVersionEdited, openVersionEditor } from '../../versions/versionEditor';

const TAG_SEPARATOR = /[/，,]/;
const MAX_TAGS = 6;

export const changeEditDraft = (workspace: Workspace, change: StoryboardEdit): void =>
  workspace.set(({ editDraft }) => ({ editDraft: editDraft && { ...editDraft, ...change } }));

export function changeTagsText(workspace: Workspace, editTagsText: string): void {
  workspace.set({ editTagsText });
  changeEditDraft(workspace, { tags: parseTags(editTagsText, TAG_SEPARATOR, MAX_TAGS) });
}

const { keep, keptCells, originalOf } = keptEdit({
  name: 'storyboard',
  // Edits of a video version are excluded: they are saved with the draft.
  editOf: ({ editDraft, editTagsText, versionEditor }) => ({
    edited: versionEditor ? null : editDraft,
    cells: { editDraft, editTagsText },
  }),
  withEdited: (edited) => ({ editDraft: edited, editTagsText: tagsText(edited.tags) }),
  itemsOf: (state) => state.storyboards,
  hasChanged: isStoryboardEdited,
});
export const keepStoryboardEdit = keep;
export const originalStoryboard = originalOf;

/** Reopens an edit that was neither saved nor discarded. */
export const openStoryboard = (workspace: Workspace, storyboard: MvStoryboard): void =>
  workspace.set((state) => ({
    storyboardDetailId: storyboard.id,
    ...(!state.editDraft && !hasVideo(state, storyboard.id) && keptCells(state, storyboard)),
  }));

/**
 * Whether closing the dialog ends the open edit. An edit of the shown storyboard's video version continues in
 * its card. An edit whose text couldn't be kept as a draft stays open, and so does one that is being saved,
 * even if another storyboard is opened.
 */
function endsOnClosing(state: WorkspaceState): boolean {
  const { storyboardEditBusy, versionEditor, editDraft, storyboardDetailId } = state;
  const isShown = editDraft?.id === storyboardDetailId;
  const wouldBeLost = editedVersion(state) && otherDraftOf(state);
  return !storyboardEditBusy && (versionEditor ? !isShown && !wouldBeLost : isShown);
}

export const closeStoryboard = (workspace: Workspace): void =>
  workspace.set((state) => ({
    ...(endsOnClosing(state) && endedEdit(state)),
    ...NO_STORYBOARD_DETAIL,
    showAdjustmentChoice: false,
    storyboardEditError: '',
  }));

/**
 * Starts an edit, or asks how to save the open one. If the shot has a video, the edit is one of a video
 * version.
 */
export function toggleEditing(workspace: Workspace, storyboard: MvStoryboard): void {
  const state = workspace.get();
  const { id } = storyboard;
  if (hasVideo(state, id) && !isVersionEdited(state, id)) {
    const versions = versionsOf(state, id);
    const selected = versions.find((version) => version.id === state.selectedVersionIds[id]);
    // Sorted by number, so the first one is version 1 where that exists.
    openVersionEditor(workspace, storyboard, selected ?? versions[0]!, 'replace');
    workspace.set(NO_STORYBOARD_DETAIL);
  } else if (state.editDraft?.id === id) {
    workspace.set({ showAdjustmentChoice: true });
  } else {
    const edit = { editDraft: storyboard, editTagsText: tagsText(storyboard.tags) };
    workspace.set({ ...endedEdit(state), ...edit, ...keptCells(state, storyboard) });
  }
}
