/*
 * Loads the viewer's marks for the works on a page into two optimistic sets that the caller owns.
 * A ref remembers whose marks were read and for which works, so each load asks only for the rest.
 * A change of viewer starts over.
 */
import { useRef } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { OptimisticSet } from '@/lib/react/useOptimisticSet';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useAuth } from '@/state/auth';
import { fetchMarkedWorkIds, workIds } from './markedWorks';

interface Marks {
  likes: OptimisticSet;
  collections: OptimisticSet;
}

/** Reads which of the works the user has liked and collected. When the list grows, only its new works are asked for. */
export function useMarkedWorks(works: readonly ProfileWork[], { likes, collections }: Marks): void {
  const viewerId = useAuth().profile?.id;
  const known = useRef({ viewerId, ids: new Set<string>() });
  // Null while nobody is signed in or the list is empty.
  const scope = viewerId && works.length > 0 ? [viewerId, ...workIds(works)].join() : null;
  useLatestLoad(scope, async (signal) => {
    if (known.current.viewerId !== viewerId) known.current = { viewerId, ids: new Set() };
    const { ids } = known.current;
    const added = works.filter(({ id }) => !ids.has(id));
    if (added.length === 0) return;
    const [liked, collected] = await Promise.all([
      fetchMarkedWorkIds('like', added),
      fetchMarkedWorkIds('collect', added),
    ]);
    // An aborted load leaves its works out of `ids`, so the next one asks for them again.
    if (signal.aborted) return;
    // On a viewer's first load `ids` is empty, and the result replaces the old marks instead of
    // joining them.
    const withKnown = (found: string[], { marked }: OptimisticSet) =>
      ids.size > 0 ? [...marked, ...found] : found;
    likes.replace(withKnown(liked, likes), likes.marked);
    collections.replace(withKnown(collected, collections), collections.marked);
    for (const id of workIds(added)) ids.add(id);
  });
}
