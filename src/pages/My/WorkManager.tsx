/*
 * Connects the dialog for managing a work to the backend. Saving and removing both run through one
 * submission, whose state makes the dialog busy, and both report their result as an update
 * function that the parent applies to its works.
 */
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { ProfileWorkManageDialog } from '@/features/works/ProfileWorkManageDialog';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import {
  deleteProfileWork,
  manageProfileWork,
  type ProfileWork,
  type ProfileWorkChanges,
} from '@/services/works/profileWorks';

interface WorkManagerProps {
  work: ProfileWork;
  onUpdateWorks: (update: (works: ProfileWork[]) => ProfileWork[]) => void;
  onClose: () => void;
}

export function WorkManager({ work, onUpdateWorks, onClose }: WorkManagerProps) {
  const { t } = useTranslation('my');
  const { isSubmitting, submit } = useSubmission(
    (text) => window.alert(text),
    (error) => errorText(error, t('action_failed')),
  );

  // Replaces the entry with the same id and leaves the others as they are. It serves both a fresh
  // read by the dialog and the answer to a save.
  const showWork = (newest: ProfileWork) =>
    onUpdateWorks((works) => works.map((entry) => (entry.id === newest.id ? newest : entry)));

  const saveWorkChanges = (changes: ProfileWorkChanges) =>
    submit(async () => {
      showWork(await manageProfileWork(work.id, changes));
      showPassingTip(t('work_manage_saved'));
    });

  // A 404 is swallowed, so the work is still taken out of the list. Other errors are thrown on to
  // the submission, and the list stays unchanged.
  const removeWork = () =>
    submit(async () => {
      await deleteProfileWork(work.id).catch((error) => {
        // The work is deleted already: the answer to an earlier attempt was lost.
        if (errorStatus(error) !== 404) throw error;
      });
      onUpdateWorks((works) => works.filter(({ id }) => id !== work.id));
    }, onClose);

  return (
    <ProfileWorkManageDialog
      work={work}
      busy={isSubmitting}
      onRead={showWork}
      onSave={saveWorkChanges}
      onRemove={removeWork}
      onClose={onClose}
    />
  );
}
