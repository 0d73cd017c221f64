import { useTranslation } from 'react-i18next';
import { VaultImagePicker } from '../controls/VaultImagePicker';
import { OriginalImageViewer } from '../frame/OriginalImageViewer';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { askToPickVaultCharacter } from './characterSelection';

export function MvCharacterDialogs() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { isPicking, previewed } = useWorkspaceState((state) => ({
    isPicking: state.characterVaultPickerOpen,
    previewed: state.characterImages.find(({ id }) => id === state.characterPreviewId),
  }));
  return (
    <>
      {isPicking && (
        <VaultImagePicker
          title={t('character_vault_picker_title')}
          confirmLabel={t('character_vault_picker_confirm')}
          onPick={(imageId, source) => askToPickVaultCharacter(workspace, imageId, source)}
          onClose={() => workspace.set({ characterVaultPickerOpen: false })}
        />
      )}
      {previewed && (
        <OriginalImageViewer
          item={previewed}
          label={previewed.title}
          onClose={() => workspace.set({ characterPreviewId: '' })}
        />
      )}
    </>
  );
}
