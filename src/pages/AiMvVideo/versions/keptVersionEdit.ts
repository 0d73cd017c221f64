import { accountScopeId } from '@/platform/storedSession';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { isStoryboardEdited } from '@/services/mv/model/generation/storyboardEdits';
import { keptStates } from '@/state/keptState';
import { editedVersion, otherDraftOf } from '../store/draft';
import { scopeKey } from '../store/selectors';
import type { WorkspaceState } from '../store/state';
import type { VersionEditContext } from '../store/storyboardState';
import type { WorkspaceRule } from '../store/workspace';

interface KeptEdit {
  storyboard: MvStoryboard;
  setting: MvClipSetting;
  /** The version as it was when the editor opened. */
  opened: MvStoryboard;
}

const store = () => keptStates(accountScopeId());
const placeOf = (state: WorkspaceState, { operation, baseVersionId }: VersionEditContext): string =>
  `mv-version:${scopeKey(state)}:${operation}:${baseVersionId}`;

/**
 * Keeps an edit on the device while it can't be saved with the draft, because that contains another version
 * of the storyboard.
 */
export const keepVersionEdit: WorkspaceRule = (workspace) =>
  workspace.store.subscribe((state, before) => {
    const { versionEditor, versionDrafts } = state;
    const isSame = versionEditor === before.versionEditor && versionDrafts === before.versionDrafts;
    if (!versionEditor || (isSame && state.editDraft === before.editDraft)) return;
    const { context, setting, opened } = versionEditor;
    const storyboard = otherDraftOf(state) && editedVersion(state);
    store().setState({ [placeOf(state, context)]: storyboard ? { storyboard, setting, opened } : undefined });
  });

/** The edit that was kept earlier, unless the version's text has changed since. */
export function keptVersionEdit(
  state: WorkspaceState,
  context: VersionEditContext,
  opened: MvStoryboard,
): KeptEdit | undefined {
  const kept = store().getState()[placeOf(state, context)] as KeptEdit | undefined;
  return kept && !isStoryboardEdited(kept.opened, opened) ? kept : undefined;
}
