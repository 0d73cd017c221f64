import { useEffect, useState } from 'react';
import { latestOnly } from '@/lib/async/latestOnly';

export interface ListSource<Item> {
  /** What memory holds, for the first render. */
  peek(): Item[] | undefined;
  /** Never rejects. */
  load(onBackgroundUpdate: (items: Item[]) => void): Promise<Item[]>;
  prefetchImages(items: Item[]): void;
}

/** A cached list with its background refreshes; undefined until it is known. The source must be stable. */
export function useCachedList<Item>(source: ListSource<Item>): Item[] | undefined {
  const [items, setItems] = useState(source.peek);

  useEffect(() => {
    const loads = latestOnly();
    const isCurrent = loads.begin();
    const show = (loaded: Item[]) => {
      if (!isCurrent()) return;
      setItems(loaded);
      source.prefetchImages(loaded);
    };
    void source.load(show).then(show);
    return () => loads.end();
  }, [source]);

  return items;
}
