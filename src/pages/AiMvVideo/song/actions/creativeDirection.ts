import type { MvAspectRatio } from '@/services/mv/model/aspectRatios';
import { NO_SCRIPT_WORK } from '../../store/resets';
import type { Changes, Workspace } from '../../store/workspace';
import { discardScriptWork, invalidateScriptWork, saveSongStep } from './scriptWork';

const NO_STYLE_CHOICE: Changes = {
  userSelectedStyleIds: [],
  singleVisualStyle: false,
  aiCreateVisualStyle: false,
};

export const closeMvTypeModal = (workspace: Workspace): void =>
  workspace.set({ mvTypeDetailId: '', step: 1 });

export function selectMvType(workspace: Workspace, mvTypeId: string): void {
  const isAnother = mvTypeId !== workspace.get().mvTypeId;
  workspace.set({ ...NO_SCRIPT_WORK, ...(isAnother && NO_STYLE_CHOICE), mvTypeId });
  saveSongStep(workspace, { mvTypeId });
  closeMvTypeModal(workspace);
}

export function changeAspectRatio(workspace: Workspace, ratio: MvAspectRatio): void {
  workspace.set({ ...NO_SCRIPT_WORK, aspectRatio: ratio });
  saveSongStep(workspace, { ratio });
}

export const changeProtagonistCount = (workspace: Workspace, protagonistCount: 1 | 2): void =>
  invalidateScriptWork(workspace, { protagonistCount });

export const changeCreativeBrief = (workspace: Workspace, creativeBrief: string): void =>
  discardScriptWork(workspace, { creativeBrief });

export const changeVisualStyleIds = (workspace: Workspace, ids: string[]): void =>
  invalidateScriptWork(workspace, {
    userSelectedStyleIds: ids,
    ...(ids.length > 0 && { aiCreateVisualStyle: false }),
  });

export function changeSingleVisualStyle(workspace: Workspace, isOn: boolean): void {
  const onlyFirst = {
    ...NO_STYLE_CHOICE,
    userSelectedStyleIds: workspace.get().userSelectedStyleIds.slice(0, 1),
  };
  invalidateScriptWork(workspace, { ...(isOn && onlyFirst), singleVisualStyle: isOn });
}

export const changeAiCreateVisualStyle = (workspace: Workspace, isOn: boolean): void =>
  invalidateScriptWork(workspace, { ...(isOn && NO_STYLE_CHOICE), aiCreateVisualStyle: isOn });
