import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import {
  ProfileWorkManageDialog,
  type ProfileWorkManageInput,
} from '@/features/works/ProfileWorkManageDialog';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import { deleteProfileWork, manageProfileWork, type ProfileWork } from '@/services/works/profileWorks';

interface WorkManagerProps {
  work: ProfileWork;
  onUpdateWorks: (update: (works: ProfileWork[]) => ProfileWork[]) => void;
  onClose: () => void;
}

export function WorkManager({ work: opened, onUpdateWorks, onClose }: WorkManagerProps) {
  const { t } = useTranslation('my');
  const [work, setWork] = useState(opened);
  const [isBusy, setBusy] = useState(false);
  const visit = useLatestOnly();

  async function run(request: () => Promise<void>): Promise<boolean> {
    const isOpen = visit.watch();
    setBusy(true);
    try {
      await request();
      return true;
    } catch (error) {
      const text = errorText(error, t('action_failed'));
      if (isOpen()) window.alert(text);
      else showPassingTip(text);
      return false;
    } finally {
      setBusy(false);
    }
  }

  const saveWorkChanges = (input: ProfileWorkManageInput) =>
    run(async () => {
      const saved = await manageProfileWork(work.id, input);
      onUpdateWorks((works) => works.map((entry) => (entry.id === work.id ? saved : entry)));
      setWork(saved);
      showPassingTip(t('work_manage_saved'));
    });

  const removeWork = () => {
    const isOpen = visit.watch();
    return run(async () => {
      await deleteProfileWork(work.id).catch((error) => {
        // Gone already: only the answer to an earlier attempt was lost.
        if (errorStatus(error) !== 404) throw error;
      });
      onUpdateWorks((works) => works.filter(({ id }) => id !== work.id));
      if (isOpen()) onClose();
    });
  };

  return (
    <ProfileWorkManageDialog
      work={work}
      busy={isBusy}
      onSave={saveWorkChanges}
      onRemove={removeWork}
      onClose={onClose}
    />
  );
}
