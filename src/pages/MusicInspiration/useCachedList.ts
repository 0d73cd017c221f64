import { useState } from 'react';
import { type LatestLoad, useLatestLoad } from '@/lib/react/useLatestLoad';

export interface ListSource<Item> {
  /** The items in memory, for the first render. */
  peek(): Item[] | undefined;
  load(onBackgroundUpdate: (items: Item[]) => void): Promise<Item[]>;
  prefetchImages(items: Item[]): void;
}

export interface CachedList<Item> {
  /** Undefined until it is known. */
  items: Item[] | undefined;
  hasFailed: boolean;
  reload(): Promise<void>;
}

/** A cached list with its background refreshes. */
export function useCachedList<Item>(source: ListSource<Item>): CachedList<Item> {
  const [cached] = useState(source.peek);
  const list: LatestLoad<Item[]> = useLatestLoad('list', async (signal) => {
    const prefetched = (items: Item[]) => {
      if (!signal.aborted) source.prefetchImages(items);
      return items;
    };
    return prefetched(await source.load((items) => list.setData(() => prefetched(items))));
  });
  return { items: list.data ?? cached, hasFailed: Boolean(list.error), reload: list.reload };
}
