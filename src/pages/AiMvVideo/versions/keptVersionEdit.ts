import { accountScopeId } from '@/platform/storedSession';
import { isStoryboardEdited } from '@/services/mv/model/clips/clipRequest';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { keptStates } from '@/state/keptState';
import { editedVersion, otherDraftOf } from '../store/draft';
import { scopeKey } from '../store/selectors';
import type { WorkspaceState } from '../store/state';
import type { VersionEditContext } from '../store/storyboardState';
import type { WorkspaceRule } from '../store/workspace';

interface KeptEdit {
  storyboard: MvStoryboard;
  setting: MvClipSetting;
  /** What the edit began with. */
  opened: MvStoryboard;
}

const store = () => keptStates(accountScopeId());
const placeOf = (state: WorkspaceState, { operation, baseVersionId }: VersionEditContext): string =>
  `mv-version:${scopeKey(state)}:${operation}:${baseVersionId}`;

/** An edit that can't be saved with the draft, which has another version of the storyboard, is kept on the device. */
export const keepVersionEdit: WorkspaceRule = (workspace) =>
  workspace.store.subscribe((state, before) => {
    const { versionEditor, versionDrafts } = state;
    const isSame = versionEditor === before.versionEditor && versionDrafts === before.versionDrafts;
    if (!versionEditor || (isSame && state.editDraft === before.editDraft)) return;
    const { context, setting, opened } = versionEditor;
    const storyboard = otherDraftOf(state) && editedVersion(state);
    store().setState({ [placeOf(state, context)]: storyboard ? { storyboard, setting, opened } : undefined });
  });

/** What an earlier edit has left, unless the version has another text by now. */
export function keptVersionEdit(
  state: WorkspaceState,
  context: VersionEditContext,
  opened: MvStoryboard,
): KeptEdit | undefined {
  const kept = store().getState()[placeOf(state, context)] as KeptEdit | undefined;
  return kept && !isStoryboardEdited(kept.opened, opened) ? kept : undefined;
}
