import { randomUuid } from '@/lib/crypto/randomUuid';
import {
  type MvClipSetting,
  resolveClipSetting,
  withSettingChange,
} from '@/services/mv/model/clips/clipSettings';
import type { MvVersionDraft } from '@/services/mv/model/clips/versionDrafts';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { generateVersion } from '../clips/clipRequests';
import { settingFor, versionsOf } from '../clips/selectors';
import { tagsText } from '../controls/tags';
import { otherDraftOf, versionDraftOf, versionDraftsOf } from '../store/draft';
import { pick } from '../store/draftCells';
import { goToStep } from '../store/navigation';
import { saveDraft } from '../store/projectSaver';
import { ask } from '../store/question';
import { watchScope } from '../store/scope';
import type { WorkspaceState } from '../store/state';
import { NO_STORYBOARD_DETAIL, NO_STORYBOARD_EDIT, type VersionEditContext } from '../store/storyboardState';
import { failureText, mvText } from '../store/texts';
import type { Changes, Workspace, WorkspaceRule } from '../store/workspace';
import { keptVersionEdit } from './keptVersionEdit';
import {
  draftAppliesTo,
  settingOfTask,
  shownTaskOf,
  type VersionPage,
  withMediaOf,
  withVersionTexts,
} from './versionPages';

type Operation = MvVersionDraft['operation'];

export const isVersionEdited = (state: WorkspaceState, storyboardId: string): boolean =>
  state.versionEditor !== null && state.editDraft?.id === storyboardId;

/**
 * Closes the editor, and keeps the typed text as the version's draft. For cases in which the user isn't
 * asked.
 */
export const endedEdit = (state: WorkspaceState): Changes => ({
  ...NO_STORYBOARD_EDIT,
  versionDrafts: versionDraftsOf(state),
});

/**
 * Determines what the edit will become. A storyboard has one draft at most, so a second "create" continues
 * the first.
 */
function planEdit(state: WorkspaceState, storyboardId: string, version: VersionPage, requested: Operation) {
  const draft = state.versionDrafts[storyboardId];
  const isOnDraftPage = draft !== undefined && draftAppliesTo(draft, version);
  const operation = isOnDraftPage && draft.operation === 'create' ? 'create' : requested;
  const continues =
    draft?.operation === operation && [draft.versionId, draft.baseVersionId].includes(version.id);
  const saved = continues || isOnDraftPage ? draft : undefined;

  const base = { operation, baseVersionId: version.id, baseVersionNumber: version.number };
  const numbers = versionsOf(state, storyboardId).map(({ number }) => number);
  const contextOf = (): VersionEditContext => {
    if (operation === 'replace') return { ...base, versionId: version.id, versionNumber: version.number };
    if (continues)
      return {
        operation,
        ...pick(draft, ['baseVersionId', 'baseVersionNumber', 'versionId', 'versionNumber']),
      };
    const versionNumber = 1 + Math.max(1, ...numbers, draft?.versionNumber ?? 0);
    return { ...base, versionId: `${storyboardId}:draft:${randomUuid()}`, versionNumber };
  };
  return { saved, context: contextOf() };
}

export function openVersionEditor(
  workspace: Workspace,
  storyboard: MvStoryboard,
  version: VersionPage,
  operation: Operation,
): void {
  const state = workspace.get();
  const { saved, context } = planEdit(state, storyboard.id, version, operation);
  const opened = withVersionTexts(storyboard, saved?.storyboard ?? version.snapshot);
  const kept = keptVersionEdit(state, context, opened);
  const edited = kept ? withVersionTexts(storyboard, kept.storyboard) : opened;
  const openedSetting = saved?.setting ?? settingOfTask(shownTaskOf(version), settingFor(state, edited));
  const resolve = (wanted: MvClipSetting) =>
    resolveClipSetting(edited, { ...wanted, mode: edited.generation_mode }, state.videoModels, wanted.model);
  workspace.set({
    ...endedEdit(state),
    editDraft: edited,
    editTagsText: tagsText(edited.tags),
    versionEditor: {
      context,
      opened,
      setting: resolve(kept?.setting ?? openedSetting),
      openedSetting: resolve(openedSetting),
    },
  });
}

export const closeVersionEditor = (workspace: Workspace): void => workspace.set(NO_STORYBOARD_EDIT);

function resolvedEditor(
  { editDraft, versionEditor, videoModels }: WorkspaceState,
  change: Partial<MvClipSetting> = {},
) {
  if (!editDraft || !versionEditor) return versionEditor;
  const resolve = (wanted: Partial<MvClipSetting>) =>
    resolveClipSetting(editDraft, wanted, videoModels, wanted.model ?? '');
  return {
    ...versionEditor,
    setting: resolve(withSettingChange(versionEditor.setting, change)),
    // Only what the user has changed counts as an edit.
    openedSetting: resolve(versionEditor.openedSetting),
  };
}

export const changeVersionSetting = (workspace: Workspace, change: Partial<MvClipSetting>): void =>
  workspace.set((state) => ({ versionEditor: resolvedEditor(state, change), storyboardEditError: '' }));

/**
 * Keeps the open editor up to date with its storyboard's images and materials, and its setting valid for the
 * edited content.
 */
export const keepVersionEditorInStep: WorkspaceRule = (workspace) =>
  workspace.watch(
    (state) => [state.editDraft, state.storyboards, state.videoModels],
    (state) => {
      const listed = state.storyboards.find(({ id }) => isVersionEdited(state, id));
      if (!listed || !state.editDraft) return;
      workspace.set({ editDraft: withMediaOf(listed, state.editDraft) });
      if (state.videoModels.length > 0)
        workspace.set((current) => ({ versionEditor: resolvedEditor(current) }));
    },
  );

/** Returns why the server hasn't stored the drafts, or null; the page keeps them in any case. */
function saveVersionDrafts(
  workspace: Workspace,
  versionDrafts: Record<string, MvVersionDraft>,
): Promise<Error | null> {
  workspace.set({ versionDrafts });
  return saveDraft(workspace);
}

export function dropVersionDraft(workspace: Workspace, storyboardId: string): Promise<Error | null> {
  const { [storyboardId]: _dropped, ...others } = workspace.get().versionDrafts;
  return saveVersionDrafts(workspace, others);
}

export async function saveVersionDraft(workspace: Workspace): Promise<void> {
  const { editDraft: storyboard, versionEditor, versionDrafts } = workspace.get();
  if (!storyboard || !versionEditor) return;
  const isCurrent = watchScope(workspace);
  const draft = versionDraftOf(storyboard, versionEditor);
  workspace.set({ storyboardEditBusy: true, storyboardEditError: '' });
  const failure = await saveVersionDrafts(workspace, { ...versionDrafts, [storyboard.id]: draft });
  if (!isCurrent()) return;
  workspace.set({
    storyboardEditBusy: false,
    ...(failure
      ? { storyboardEditError: failureText(failure, 'storyboard_version_draft_save_failed') }
      : { showAdjustmentChoice: false }),
  });
}

/** Saves the edit as a draft. Asks first if that replaces the saved draft of another version. */
export function requestVersionSave(workspace: Workspace): void {
  const number = otherDraftOf(workspace.get())?.versionNumber;
  const proceed = () => void saveVersionDraft(workspace);
  if (number === undefined) proceed();
  else
    ask(workspace, {
      title: mvText('discard_version_draft_title', { number }),
      message: mvText('discard_version_draft_message', { number }),
      proceed,
    });
}

export async function submitVersionDraft(workspace: Workspace): Promise<void> {
  const { editDraft, versionEditor, storyboardEditBusy } = workspace.get();
  if (!editDraft || !versionEditor || storyboardEditBusy) return;
  const isCurrent = watchScope(workspace);
  workspace.set({ storyboardEditBusy: true, storyboardEditError: '' });
  try {
    const tasks = await generateVersion(workspace, editDraft, versionEditor.setting, versionEditor.context);
    if (tasks.length === 0) throw new Error('No task was created.');
    if (isCurrent()) await dropVersionDraft(workspace, editDraft.id);
    if (!isCurrent()) return;
    // Go to the next step only if the dialog is still open: otherwise the user is doing something else.
    const isWatched = workspace.get().showAdjustmentChoice;
    workspace.set({ ...NO_STORYBOARD_EDIT, ...NO_STORYBOARD_DETAIL });
    if (isWatched) goToStep(workspace, 4);
  } catch (error) {
    if (isCurrent())
      workspace.set({ storyboardEditError: failureText(error, 'video_version_submit_failed') });
  } finally {
    if (isCurrent()) workspace.set({ storyboardEditBusy: false });
  }
}
