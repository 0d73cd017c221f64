/*
 * Offers the project's selected characters whose images the shot doesn't use as references, so
 * that one can be put back with a click. The rows show the images through their proxied URLs.
 */
import { useTranslation } from 'react-i18next';
import { MvSceneImage } from '@/features/mv/MvSceneImage';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { applyPickedMaterial } from './materialRequests';
import './materialDialogs.css';

/** The leads that were removed from the storyboard's reference images. They may not be in the vault. */
export function UnusedLeads({ storyboard }: { storyboard: MvStoryboard }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  // Both conditions are needed: the character must still be selected, and its image URL must be
  // missing from the shot's references. A lead thus leaves this list once its image is among them.
  const leads = useWorkspaceState((state) =>
    state.characterImages.filter(
      ({ id, image_url }) =>
        state.selectedCharacters.includes(id) && !storyboard.reference_image_urls.includes(image_url ?? ''),
    ),
  );
  const { displayUrls } = useMvProxiedImages(leads);
  // The id passed on is that of the character, not of a vault image, and the source 'character'
  // tells the server so. The click also closes the picker.
  return leads.map(({ id, character_index }) => (
    <button
      key={id}
      type="button"
      className="mv-material-row"
      onClick={() => applyPickedMaterial(workspace, id, 'character')}
    >
      <MvSceneImage frameClassName="mv-material-thumbnail" src={displayUrls[id]} />
      <strong>{t(`used_material_role_protagonist_${character_index}`)}</strong>
    </button>
  ));
}
