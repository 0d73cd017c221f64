import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { twoDigits } from '@/lib/numbers';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { deleteStoryboardVersion } from './versionChoice';

export function VersionDialogs() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { pendingVersionDeletion: deletion, versionUpdatedSequence } = useCells(
    'pendingVersionDeletion',
    'versionUpdatedSequence',
  );
  return (
    <>
      <ConfirmDialog
        open={deletion !== null}
        danger
        title={t('delete_storyboard_version_title')}
        message={t('delete_storyboard_version_message', {
          sequence: deletion?.storyboardSequence,
          number: deletion?.version.number,
        })}
        confirmLabel={t('delete_storyboard_version')}
        cancelLabel={t('cancel')}
        onConfirm={() => deleteStoryboardVersion(workspace)}
        onCancel={() => workspace.set({ pendingVersionDeletion: null })}
      />
      <NoticeDialog
        open={versionUpdatedSequence !== null}
        title={t('storyboard_version_updated_title')}
        message={t('storyboard_version_updated_message', {
          sequence: twoDigits(versionUpdatedSequence ?? 0),
        })}
        onClose={() => workspace.set({ versionUpdatedSequence: null })}
      />
    </>
  );
}
