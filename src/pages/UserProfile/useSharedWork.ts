import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { errorStatus } from '@/services/api/replies';
import { getProfileWork, type ProfileWork } from '@/services/works/profileWorks';

/** Opens the song or playlist that a shared link names. Images and MVs have pages of their own. */
export function useSharedWork(open: (work: ProfileWork) => void): void {
  const { t } = useTranslation('social');
  const [query, setQuery] = useSearchParams();
  const workId = query.get('work');
  const { data: work } = useLatestLoad(workId, () =>
    getProfileWork(workId!).catch((error) => {
      if (errorStatus(error) === 404) return null;
      throw error;
    }),
  );

  const show = useLatest((found: ProfileWork | null) => {
    // Neither a reload nor the way back opens it again.
    const rest = new URLSearchParams(query);
    rest.delete('work');
    setQuery(rest, { replace: true });
    if (found) open(found);
    else showPassingTip(t('work_unavailable'));
  });
  useEffect(() => {
    if (work !== undefined) show.current(work);
  }, [work, show]);
}
