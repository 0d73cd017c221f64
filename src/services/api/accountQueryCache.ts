import { singleFlight } from '@/lib/async/singleFlight';
import { type CacheEntry, revalidatingCache } from '@/lib/async/staleWhileRevalidate';
import { localDatabase } from '@/lib/storage/indexedDb';
import { accountScopeId } from '@/platform/storedSession';

/**
 * Cached reads of the own API, separate for each account. A fresh value is returned without a request; a
 * stale one is returned, too, while it is refreshed in the background. Persisted values are available right
 * after a restart.
 */
interface QuerySnapshot extends CacheEntry {
  key: string;
}

export interface CachedQueryOptions<Value = unknown> {
  /** Up to this age the value is served without a load. */
  freshForMs: number;
  /** Up to this age it is served while a load runs. */
  staleForMs: number;
  /** Also stores the value on the device, where it is used up to this age. */
  persistForMs?: number;
  force?: boolean;
  onBackgroundUpdate?: (value: Value) => void;
}

const STORE = 'snapshots';
const database = localDatabase({
  name: 'vesaro-account-query-cache',
  version: 1,
  upgrade: (db) => db.createObjectStore(STORE, { keyPath: 'key' }),
});

const accountQueryCache = revalidatingCache();
const persistedReads = new Map<string, Promise<CacheEntry | undefined>>();

const queryCacheKey = (key: string): string => `${accountScopeId()}::${key}`;

/** @public Closes only this cache; the purge closes all databases at once. */
export const closeQueryCacheDb = (): Promise<void> => database.close();

function writeQuerySnapshot(key: string, entry: CacheEntry): void {
  database.run(STORE, 'readwrite', (store) => store.put({ key, ...entry })).catch(() => {});
}

async function loadPersistedQuery(key: string): Promise<CacheEntry | undefined> {
  const started = accountQueryCache.generation();
  const snapshot = await database
    .run<QuerySnapshot | undefined>(STORE, 'readonly', (store) => store.get(key))
    .catch(() => undefined);
  if (!snapshot) return undefined;
  const entry = { data: snapshot.data, updatedAt: snapshot.updatedAt };
  return accountQueryCache.adopt(key, entry, started) ? entry : undefined;
}

async function deleteQuerySnapshots(prefix: string): Promise<void> {
  const range = IDBKeyRange.bound(prefix, `${prefix}\uffff`);
  await database.run(STORE, 'readwrite', (store) => store.delete(range)).catch(() => {});
}

export async function getCachedQuery<Value>(
  key: string,
  loader: () => Promise<Value>,
  { freshForMs, staleForMs, persistForMs = 0, force = false, onBackgroundUpdate }: CachedQueryOptions<Value>,
): Promise<Value> {
  const scoped = queryCacheKey(key);
  const load = () =>
    accountQueryCache.load(scoped, loader, persistForMs > 0 ? writeQuerySnapshot : undefined);
  if (force) return load();

  let entry: CacheEntry | undefined = accountQueryCache.entry(scoped);
  if (!entry && persistForMs > 0) {
    entry = await singleFlight(persistedReads, scoped, () => loadPersistedQuery(scoped));
  }
  const age = entry ? Date.now() - entry.updatedAt : Number.POSITIVE_INFINITY;
  if (entry && age <= freshForMs) return entry.data as Value;
  if (!entry || age > Math.max(staleForMs, persistForMs)) return load();

  // A load that was running during an invalidation may return deleted data, so it is repeated.
  const refresh = async (): Promise<void> => {
    const started = accountQueryCache.generation();
    const value = await load();
    if (queryCacheKey(key) !== scoped) return;
    if (accountQueryCache.generation() === started) onBackgroundUpdate?.(value);
    else await refresh();
  };
  refresh().catch(() => {});
  return entry.data as Value;
}

/** The value in memory when it is at most `maxAgeMs` old; never loads. */
export function peekCachedQuery<Value>(key: string, maxAgeMs: number): Value | undefined {
  const entry = accountQueryCache.entry<Value>(queryCacheKey(key));
  return entry && Date.now() - entry.updatedAt <= maxAgeMs ? entry.data : undefined;
}

/** Drops the account's values whose keys start with `prefix`, in memory and on the device. */
export function invalidateCachedQueries(prefix: string): void {
  const scoped = queryCacheKey(prefix);
  accountQueryCache.invalidate(scoped);
  void deleteQuerySnapshots(scoped);
}

/** Must be called before the account's session is removed, because the snapshots are found by its id. */
export async function clearAccountQueryCache(): Promise<void> {
  accountQueryCache.invalidate();
  persistedReads.clear();
  await deleteQuerySnapshots(queryCacheKey(''));
}
