/*
 * Opens and closes the material picker and sends changes of a shot's materials to the server.
 * Setting and removing both go through updateStoryboardMaterial, which marks the material as busy,
 * sends the request and puts the returned storyboard into the workspace. The dialogs read the busy
 * mark and the error from the workspace, so callers needn't handle a reply.
 */
import { repeatIfCut } from '@/services/api/failures';
import { normalizeStoryboards } from '@/services/mv/model/generation/storyboard';
import type { VaultImageSource } from '@/services/mv/model/generation/vaultReference';
import type { MvAudioPurpose } from '@/services/mv/model/plans/productionOptions';
import { mvRequest } from '@/services/mv/mvRequest';
import { branchFields, VIDEO_GENERATION_PATH } from '@/services/mv/videoGeneration';
import { openBranch } from '../clips/selectors';
import { scopedRequest } from '../store/scopedRequest';
import type { MaterialTarget } from '../store/storyboardState';
import { failureText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import { replaceStoryboard } from '../storyboards/actions/storyboardRequest';

/**
 * The action decides which fields are sent along. The trim times, model and purpose are optional
 * because a picked image has none of them.
 */
type MaterialChange =
  | { action: 'remove'; asset_url: string }
  | {
      action: 'set';
      source_type: string;
      source_id: string;
      title?: string;
      trim_start_ms?: number;
      trim_end_ms?: number;
      model?: string;
      purpose?: MvAudioPurpose;
    };

/**
 * Opening and closing both clear the error, since the picker and the step show the same one and an
 * old message would otherwise reappear.
 */
export const openMaterialPicker = (workspace: Workspace, materialTarget: MaterialTarget): void =>
  workspace.set({ materialTarget, storyboardError: '' });

export const closeMaterialPicker = (workspace: Workspace): void =>
  workspace.set({ materialTarget: null, storyboardError: '' });

export async function updateStoryboardMaterial(
  workspace: Workspace,
  material: MaterialTarget,
  change: MaterialChange,
): Promise<void> {
  const branch = openBranch(workspace.get());
  // Without an open branch there is nothing the change could belong to, so it ends here without a
  // request or an error.
  if (!branch) return;
  const json = {
    ...branchFields(branch),
    storyboard_id: material.storyboardId,
    target: material.target,
    ...change,
  };
  // Set before the request goes out so that the buttons are disabled meanwhile, and cleared in
  // onSettled rather than onSuccess so that a failure doesn't leave them disabled.
  workspace.set({ storyboardAssetBusy: material, storyboardError: '' });
  await scopedRequest(workspace, {
    send: () => repeatIfCut(() => mvRequest(`${VIDEO_GENERATION_PATH}/mv/storyboards/assets`, { json })),
    onSuccess(reply) {
      // The state takes over the server's version of the storyboard instead of applying the change
      // locally. If normalizing yields none, the old one stays.
      const [storyboard] = normalizeStoryboards([reply.storyboard]);
      if (storyboard) replaceStoryboard(workspace, storyboard);
    },
    onFailure: (error) => workspace.set({ storyboardError: failureText(error, 'video_asset_update_failed') }),
    onSettled: () => workspace.set({ storyboardAssetBusy: null }),
  });
}

/** Uses an image of the vault, or that of one of the project's characters. */
export async function applyPickedMaterial(
  workspace: Workspace,
  imageId: string,
  source: VaultImageSource | 'character',
): Promise<void> {
  // The target must be read before the picker is closed, because closing sets it to null.
  const { materialTarget } = workspace.get();
  closeMaterialPicker(workspace);
  if (!materialTarget || !imageId) return;
  // The picker is already closed at this point, so a failure appears in the step's own error line.
  await updateStoryboardMaterial(workspace, materialTarget, {
    action: 'set',
    source_type: source,
    source_id: imageId,
  });
}

/**
 * The material's target says which kind is removed, and the URL says which asset of that kind.
 * Callers may leave the URL out.
 */
export const removeStoryboardMaterial = (workspace: Workspace, material: MaterialTarget, assetUrl = '') =>
  updateStoryboardMaterial(workspace, material, { action: 'remove', asset_url: assetUrl });
