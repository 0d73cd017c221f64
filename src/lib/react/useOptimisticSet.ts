import { useRef, useState } from 'react';

/**
 * The ids that the user has marked in a list, such as likes. A tap shows at once and is undone if its request
 * fails. Further taps on the same entry are ignored until the first one is answered.
 */
export function useOptimisticSet() {
  const [marked, setMarked] = useState<ReadonlySet<string>>(new Set());
  const newest = useRef(marked);
  const underWay = useRef(new Set<string>());

  const show = (ids: ReadonlySet<string>) => {
    newest.current = ids;
    setMarked(ids);
  };
  const mark = (id: string, isMarked: boolean) => {
    const ids = new Set(newest.current);
    if (isMarked) ids.add(id);
    else ids.delete(id);
    show(ids);
  };

  return {
    marked,
    mark,

    /**
     * Replaces the ids by the server's, except for entries whose tap is still being sent, or that were
     * changed since the ids were requested. `atRequest` are the ids that were marked at that time.
     */
    replace(ids: Iterable<string>, atRequest = newest.current): void {
      const before = newest.current;
      const isChanged = (id: string) => before.has(id) !== atRequest.has(id);
      show(new Set(ids));
      for (const id of [...underWay.current, ...[...before, ...atRequest].filter(isChanged)]) {
        mark(id, before.has(id));
      }
    },

    /** `save` gets the wanted state, and may return the one that the server reports. */
    async toggle(
      id: string,
      save: (isMarked: boolean) => Promise<boolean | undefined>,
      onFailure: (error: unknown) => void,
    ): Promise<void> {
      if (underWay.current.has(id)) return;
      const wanted = !newest.current.has(id);
      underWay.current.add(id);
      mark(id, wanted);
      try {
        mark(id, (await save(wanted)) ?? wanted);
      } catch (error) {
        mark(id, !wanted);
        onFailure(error);
      } finally {
        underWay.current.delete(id);
      }
    },
  };
}

export type OptimisticSet = ReturnType<typeof useOptimisticSet>;
