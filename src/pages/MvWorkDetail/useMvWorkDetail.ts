/*
 * Supplies the MV detail page with its work, counters, author and management actions. An edit puts
 * the returned record into the loaded data, reloads it and rewrites the history entry, while a
 * removal leaves for another page. Both run through manage, which keeps the busy flag and closes
 * the dialog only after a success that is still current, so a failed edit stays open.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { usePublishedWork } from '@/features/works/detail/usePublishedWork';
import { useWorkPage } from '@/features/works/detail/useWorkPage';
import { workDetailPath, workRouteState } from '@/features/works/workRoutes';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useOnWake } from '@/lib/react/useOnWake';
import {
  deleteProfileWork,
  manageProfileWork,
  type ProfileWork,
  type ProfileWorkChanges,
} from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';

const LOG_TAG = '[MvWorkDetail]';

export function useMvWorkDetail() {
  const { t } = useTranslation('mvWorkDetail');
  const navigate = useNavigate();
  const { profile } = useAuth();
  const { workId, work, load, initialAuthor } = usePublishedWork('mv', LOG_TAG);
  const [manageOpen, setManageOpen] = useState(false);
  const [manageBusy, setManageBusy] = useState(false);
  const requests = useLatestOnly(workId);
  // Another device may have changed the texts that are being edited.
  useOnWake(PAGE_RETURN, () => manageOpen && load.reload({ silent: true }));

  // The record's own like_count replaces the one spread from the metadata, which serves only if
  // the record has none; 0 counts as a value.
  const page = useWorkPage({
    work,
    counters: { ...work?.metadata, like_count: work?.like_count ?? work?.metadata?.like_count },
    logTag: LOG_TAG,
    failureTexts: { interaction: t('actionFailed'), follow: t('followFailed') },
  });

  const owner = page.isSelf ? profile : work?.owner_profile;
  const author = initialAuthor ?? {
    name: owner?.display_name || t('authorFallback'),
    avatarUrl: owner?.avatar_url ?? null,
  };

  /** Resolves to whether it succeeded. */
  async function manage<Result>(
    action: string,
    request: Promise<Result>,
    onDone: (result: Result) => void,
  ): Promise<boolean> {
    const isCurrent = requests.begin();
    setManageBusy(true);
    try {
      const result = await request;
      // An outdated request may no longer close the dialog or change the page, but its success is
      // still returned.
      if (isCurrent()) {
        setManageOpen(false);
        onDone(result);
      }
      return true;
    } catch (error) {
      page.reportFailure(action, error);
      if (!isCurrent()) showPassingTip(t('actionFailed'));
      return false;
    } finally {
      setManageBusy(false);
    }
  }

  function showUpdated(updated: ProfileWork): void {
    load.setData(() => updated);
    // Replaces a running load, whose answer would restore the old record.
    void load.reload({ silent: true });
    // Through the history entry, so that a reload or a return to this page shows the change too.
    navigate(workDetailPath(updated), { replace: true, state: workRouteState(updated, initialAuthor) });
    page.showToast(t('updated'));
  }

  return {
    page,
    loading: load.loading,
    failed: Boolean(load.error),
    reload: load.reload,
    author,
    manageOpen,
    manageBusy,
    setManageOpen,
    showWork: (stored: ProfileWork) => load.setData(() => stored),
    // The request already starts while the arguments are evaluated, just before manage sets the
    // busy flag.
    saveManagedWork: (changes: ProfileWorkChanges) =>
      manage('update', manageProfileWork(workId, changes), showUpdated),
    // Replaces the history entry, so that going back doesn't lead to the deleted work.
    removeManagedWork: () =>
      manage('remove', deleteProfileWork(workId), () => navigate('/my', { replace: true })),
  };
}
