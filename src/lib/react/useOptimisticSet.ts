import { useRef, useState } from 'react';

/**
 * What the user has marked in a list, by id: likes, collections. A tap shows at once and a failure takes it
 * back; further taps on the same entry wait for nothing and change nothing until the first one is answered.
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
     * Takes the ids that the server tells. What a tap is changing at this moment stays as tapped, and what one has
     * changed since the ids were asked for: `atRequest` is what was marked then.
     */
    replace(ids: Iterable<string>, atRequest = newest.current): void {
      const before = newest.current;
      const isChanged = (id: string) => before.has(id) !== atRequest.has(id);
      show(new Set(ids));
      for (const id of [...underWay.current, ...[...before, ...atRequest].filter(isChanged)]) {
        mark(id, before.has(id));
      }
    },

    /** `save` gets the wanted side; it may give back the side that the server has taken. */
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
