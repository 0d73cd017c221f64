/*
 * Decides which picker is open, going by the workspace's materialTarget. Audio and video targets
 * lead to the excerpt picker, the others to the image picker of the vault. A picked image goes to
 * applyPickedMaterial, which closes the picker and sends the change.
 */
import { useTranslation } from 'react-i18next';
import { VaultImagePicker } from '../controls/VaultImagePicker';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { applyPickedMaterial, closeMaterialPicker } from './materialRequests';
import { ReferenceMediaPicker } from './ReferenceMediaPicker';
import { UnusedLeads } from './UnusedLeads';

export function MaterialPicker() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { materialTarget, storyboards } = useCells('materialTarget', 'storyboards');
  const storyboard = storyboards.find(({ id }) => id === materialTarget?.storyboardId);
  // Nothing is shown without a target, nor when the target's storyboard is no longer in the list.
  if (!materialTarget || !storyboard) return null;

  // Both media targets return early, so the code below deals with images. The unused leads are
  // offered for a reference image but not for a last frame.
  const { target } = materialTarget;
  if (target === 'reference_audio') return <ReferenceMediaPicker storyboard={storyboard} mediaType="audio" />;
  if (target === 'reference_video') return <ReferenceMediaPicker storyboard={storyboard} mediaType="video" />;
  return (
    <VaultImagePicker
      title={t(target === 'last_frame' ? 'video_select_last_frame' : 'video_select_reference')}
      confirmLabel={t('video_use_material')}
      onPick={(imageId, source) => applyPickedMaterial(workspace, imageId, source)}
      onClose={() => closeMaterialPicker(workspace)}
    >
      {target === 'reference_image' && <UnusedLeads storyboard={storyboard} />}
    </VaultImagePicker>
  );
}
