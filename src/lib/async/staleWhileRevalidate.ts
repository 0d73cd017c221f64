import { singleFlight } from './singleFlight';

/**
 * The core of the account caches: values by key with their age, one running load for each key, and a
 * generation counter that keeps a load from storing a value that was invalidated meanwhile.
 */
export interface CacheEntry<Value = unknown> {
  data: Value;
  updatedAt: number;
}

export function revalidatingCache({ maxEntries = Number.POSITIVE_INFINITY }: { maxEntries?: number } = {}) {
  const entries = new Map<string, CacheEntry>();
  const loads = new Map<string, Promise<unknown>>();
  let generation = 0;

  const keep = (key: string, entry: CacheEntry): void => {
    entries.set(key, entry);
    while (entries.size > maxEntries) entries.delete(entries.keys().next().value!);
  };

  return {
    entry: <Value>(key: string) => entries.get(key) as CacheEntry<Value> | undefined,

    /**
     * Stores an entry from another source, such as the device, unless there was an invalidation since
     * `sinceGeneration`.
     */
    adopt(key: string, entry: CacheEntry, sinceGeneration: number): boolean {
      if (generation !== sinceGeneration) return false;
      keep(key, entry);
      return true;
    },

    generation: () => generation,

    /**
     * Loads the value, or joins the running load of the same key. `onStored` is called unless an invalidation has kept
     * the value from being stored.
     */
    load<Value>(
      key: string,
      loader: () => Promise<Value>,
      onStored?: (key: string, entry: CacheEntry) => void,
    ): Promise<Value> {
      return singleFlight(loads, key, async () => {
        const started = generation;
        const data = await loader();
        if (generation === started) {
          const entry = { data, updatedAt: Date.now() };
          keep(key, entry);
          onStored?.(key, entry);
        }
        return data;
      }) as Promise<Value>;
    },

    /** Drops the keys that start with `prefix`, and keeps every running load from being stored. */
    invalidate(prefix = ''): void {
      generation += 1;
      for (const map of [entries, loads]) {
        for (const key of map.keys()) if (key.startsWith(prefix)) map.delete(key);
      }
    },
  };
}
