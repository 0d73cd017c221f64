import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useWorkPage } from '@/features/works/detail/useWorkPage';
import { useWorkRoute, workDetailPath, workRouteState } from '@/features/works/workRoutes';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { errorStatus } from '@/services/api/replies';
import {
  deleteProfileWork,
  getProfileWork,
  manageProfileWork,
  type ProfileWork,
  type ProfileWorkChanges,
} from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';

const LOG_TAG = '[MvWorkDetail]';

/** Null if there is no such work any more. */
async function findMvWork(workId: string): Promise<ProfileWork | null> {
  try {
    const work: ProfileWork | undefined = await getProfileWork(workId);
    return work?.work_type === 'mv' ? work : null;
  } catch (error) {
    if (errorStatus(error) === 404) return null;
    console.error(`${LOG_TAG} work lookup failed:`, error);
    throw error;
  }
}

export function useMvWorkDetail() {
  const { t } = useTranslation('mvWorkDetail');
  const navigate = useNavigate();
  const { profile } = useAuth();
  const { workId, initialWork, initialAuthor } = useWorkRoute('mv');
  const [manageOpen, setManageOpen] = useState(false);
  const [manageBusy, setManageBusy] = useState(false);
  const requests = useLatestOnly(workId);

  const handedOver = initialWork?.id === workId ? initialWork : undefined;
  // Loaded even if the route has a record, since that may come from an outdated list.
  const found = useLatestLoad(workId, () => findMvWork(workId));
  const work = found.data === undefined ? handedOver : (found.data ?? undefined);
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
    found.setData(() => updated);
    // Replaces a running load, whose answer would restore the old record.
    void found.reload({ silent: true });
    // Through the history entry, so that a reload or a return to this page shows the change too.
    navigate(workDetailPath(updated), { replace: true, state: workRouteState(updated, initialAuthor) });
    page.showToast(t('updated'));
  }

  return {
    page,
    loading: found.loading,
    failed: Boolean(found.error),
    reload: found.reload,
    author,
    manageOpen,
    manageBusy,
    setManageOpen,
    saveManagedWork: (changes: ProfileWorkChanges) =>
      manage('update', manageProfileWork(workId, changes), showUpdated),
    removeManagedWork: () =>
      manage('remove', deleteProfileWork(workId), () => navigate('/my', { replace: true })),
  };
}
