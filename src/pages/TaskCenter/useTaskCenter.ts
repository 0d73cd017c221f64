import { useRef } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { usePoller } from '@/lib/react/usePoller';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { fetchMyInvitations } from '@/services/tasks/invitations';
import { clearTaskOverviewCache, getTaskOverview } from '@/services/tasks/taskOverview';

const REFRESH_INTERVAL_MS = 10_000;

/** The overview and the records, kept current. Only the first load may come from the cache. */
export function useTaskCenter() {
  const knownRewardIds = useRef<Set<string> | null>(null);

  const { data, error, loading, reload } = useLatestLoad('task-center', async (signal) => {
    const [overview, detail] = await Promise.all([getTaskOverview(), fetchMyInvitations()]);
    signal.throwIfAborted();
    const known = knownRewardIds.current;
    knownRewardIds.current = new Set(detail.rewards.map(({ id }) => id));
    if (known && detail.rewards.some(({ id }) => !known.has(id))) notifyMembershipAccountChanged();
    return { overview, detail };
  });

  function refresh(): Promise<void> {
    clearTaskOverviewCache();
    return reload({ silent: true });
  }

  usePoller('task-center', refresh, {
    intervalMs: REFRESH_INTERVAL_MS,
    visibleOnly: true,
    wakeOn: ['focus', 'pageshow', 'visible'],
  });

  return { data, error, loading, refresh };
}
