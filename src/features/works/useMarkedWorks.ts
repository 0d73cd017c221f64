import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { OptimisticSet } from '@/lib/react/useOptimisticSet';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';
import { fetchMarkedWorkIds, workIds } from './markedWorks';

interface Marks {
  likes: OptimisticSet;
  collections: OptimisticSet;
}

/** Reads which of the works the user has liked and collected, again when the list changes. */
export function useMarkedWorks(works: readonly ProfileWork[], { likes, collections }: Marks): void {
  const viewerId = useAuth().profile?.id;
  const scope = viewerId && works.length > 0 ? [viewerId, ...workIds(works)].join() : null;
  useLatestLoad(scope, async (signal) => {
    const [liked, collected] = await Promise.all([
      fetchMarkedWorkIds('like', works),
      fetchMarkedWorkIds('collect', works),
    ]);
    if (signal.aborted) return;
    likes.replace(liked, likes.marked);
    collections.replace(collected, collections.marked);
  });
}
