import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { errorStatus } from '@/services/api/replies';
import { getProfileWork, type ProfileWork, peekProfileWork } from '@/services/works/profileWorks';
import { useWorkRoute } from '../workRoutes';

/**
 * The work that the route names. It is always loaded, since a record that the former page has handed over may be
 * outdated, and its work removed. Only until an answer comes, the handed over record is shown.
 */
export function usePublishedWork(type: 'image' | 'mv', logTag: string) {
  const { workId, initialWork, initialAuthor } = useWorkRoute(type);

  const load = useLatestLoad(workId || null, async (): Promise<ProfileWork | null> => {
    try {
      const work: ProfileWork | undefined = await getProfileWork(workId);
      return work?.work_type === type ? work : null;
    } catch (error) {
      if (errorStatus(error) === 404) return null;
      console.error(`${logTag} work lookup failed:`, error);
      throw error;
    }
  });

  const known = initialWork?.id === workId ? initialWork : load.error ? peekProfileWork(workId) : undefined;
  const work = load.data === undefined ? known : (load.data ?? undefined);
  return { workId, work, load, initialAuthor };
}
