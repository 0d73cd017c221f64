/*
 * Derives all that a storyboard card displays and permits from the workspace state. cardViewOf
 * finds the page for the wanted index, then picks texts and setting from the most specific source:
 * the open edit, a stored draft for that version, the version itself, and last the storyboard. The
 * permissions follow from these values and from running work. cardInputs lists the state behind
 * the result, so a new read in cardViewOf or its helpers needs an entry there too, or the card can
 * keep showing old values.
 */
import { clamp } from '@/lib/numbers';
import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { asText } from '@/lib/values';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import { hasReadyImage } from '@/services/mv/model/generation/generatedImage';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { hasVideo, isRendering, settingFor, versionsOf } from '../../clips/selectors';
import { isStoryboardPending } from '../../store/selectors';
import type { WorkspaceState as State } from '../../store/state';
import { isVersionEdited } from '../../versions/versionEditor';
import {
  draftAppliesTo,
  settingOfTask,
  shownTaskOf,
  unsavedVersionId,
  versionPagesOf,
  withVersionTexts,
} from '../../versions/versionPages';
import { canMakeVideo, canSubmitVersion } from '../renderChecks';

/** Everything that `cardViewOf` reads. A card renders again only when one of these has changed. */
export const cardInputs = (state: State, { id }: MvStoryboard): unknown[] => [
  state.clipTasks,
  state.videoModels,
  state.defaultVideoModel,
  state.clipsLoading,
  state.clipsSubmitting,
  state.storyboardEditBusy,
  state.clipSettings[id],
  state.versionDrafts[id],
  state.retryingStoryboardIds.includes(id),
  state.selectedStoryboards.includes(id),
  state.storyboardAssetBusy?.storyboardId === id,
  ...(isVersionEdited(state, id) ? [state.editDraft, state.versionEditor, state.storyboardEditError] : []),
];

/**
 * Compares by content through reuseUnchanged, so the two arrays that editOf builds on each call
 * can still count as the same.
 */
const isSame = <Value>(a: Value, b: Value): boolean => reuseUnchanged(a, b) === a;

/**
 * Describes the open version edit, or gives null if the draft belongs to another storyboard or no
 * version editor is open. An edit of the storyboard itself therefore doesn't appear as an edit on
 * the card.
 */
function editOf(state: State, storyboardId: string) {
  const {
    editDraft: storyboard,
    versionEditor,
    storyboardEditError: error,
    storyboardEditBusy: isBusy,
  } = state;
  if (!versionEditor || storyboard?.id !== storyboardId) return null;
  const { context, setting } = versionEditor;
  const draft = state.versionDrafts[storyboardId];
  // The stored draft must match in operation and base version as well as in content. A draft for
  // 'replace' doesn't count as saved for a 'create' edit of the same version, even with equal
  // texts.
  const isSaved =
    draft?.operation === context.operation &&
    draft.baseVersionId === context.baseVersionId &&
    !error &&
    isSame([draft.storyboard, draft.setting], [storyboard, setting]);
  // The two checks complement each other: canSubmitVersion tests the chosen model, texts, duration
  // and resolution, while canMakeVideo also requires the image, and a needed last frame, to be
  // ready.
  const canRender =
    canSubmitVersion(storyboard, setting, state.videoModels) &&
    canMakeVideo(storyboard, setting, state.videoModels);
  return { storyboard, setting, error, isBusy, isSaved, canRender };
}

/**
 * The public model name in the task's request wins over the model that settingOfTask gives, unless
 * it is empty. The mode follows the shown storyboard, so shown must be settled before this is
 * called.
 */
function renderedSetting(task: MvClipTask, shown: MvStoryboard, own: MvClipSetting): MvClipSetting {
  const setting = settingOfTask(task, own);
  return {
    ...setting,
    model: asText(task.request_payload?.public_video_model) || setting.model,
    mode: shown.generation_mode,
  };
}

/** What a storyboard's card shows and allows for one of its versions. */
export function cardViewOf(state: State, storyboard: MvStoryboard, wantedIndex: number) {
  const { id } = storyboard;
  const draft = state.versionDrafts[id];
  const pages = versionPagesOf(versionsOf(state, id), draft);
  // The wanted index can be out of date after pages disappear: 3 with two pages becomes 1. Without
  // pages the index is 0 and version is undefined, so the storyboard's own values are used.
  const index = clamp(wantedIndex, 0, Math.max(0, pages.length - 1));
  const version = pages[index];
  const task = version && shownTaskOf(version);
  const edit = editOf(state, id);
  // A draft stands in only for the version it applies to; other pages keep their own snapshot and
  // task setting.
  const applying = version && draft && draftAppliesTo(draft, version) ? draft : undefined;

  const shown =
    edit?.storyboard ??
    (version ? withVersionTexts(storyboard, applying?.storyboard ?? version.snapshot) : storyboard);
  const setting =
    edit?.setting ??
    applying?.setting ??
    (task ? renderedSetting(task, shown, settingFor(state, storyboard)) : settingFor(state, shown));
  // A finished video locks the card until a version is edited. A running render locks it even
  // during an edit.
  const isLocked = (hasVideo(state, id) && !edit) || isRendering(state, id);
  const isChanging =
    isStoryboardPending(storyboard) ||
    state.retryingStoryboardIds.includes(id) ||
    state.storyboardAssetBusy?.storyboardId === id;
  // If no page has this id, unsavedIndex is -1 and useCardView stays on its page; otherwise it
  // turns to the unsaved one.
  const unsavedId = unsavedVersionId(versionsOf(state, id), draft);
  return {
    storyboard,
    shown,
    setting,
    edit,
    pages,
    index,
    version,
    unsavedIndex: pages.findIndex((page) => page.id === unsavedId),
    canTurn: pages.length > 1 && !edit,
    models: state.videoModels,
    isLocked,
    isSelected: state.selectedStoryboards.includes(id),
    isChanging,
    isLoading: state.clipsLoading,
    isSubmitting: state.clipsSubmitting || state.storyboardEditBusy,
    canMakeVideo: canMakeVideo(shown, setting, state.videoModels),
    canChangeMaterials: hasReadyImage(storyboard) && !isLocked && !isChanging,
    canEditVersions: hasVideo(state, id) && !isRendering(state, id),
  };
}

export type CardView = ReturnType<typeof cardViewOf>;
