import { revalidatingCache } from '@/lib/async/staleWhileRevalidate';
import { accountScopeId } from '@/platform/storedSession';

const FRESH_MS = 2 * 60_000;
const USABLE_MS = 10 * 60_000;
const MAX_ENTRIES = 48;

/** Results of playlist and library reads, kept in memory, because their sheets are opened often. */
const musicLibraryCache = revalidatingCache({ maxEntries: MAX_ENTRIES });

const scopedKey = (key: string): string => `${accountScopeId()}::${key}`;

export async function getMusicLibraryCached<Value>(
  key: string,
  loader: () => Promise<Value>,
): Promise<Value> {
  const scoped = scopedKey(key);
  const entry = musicLibraryCache.entry<Value>(scoped);
  const age = entry ? Date.now() - entry.updatedAt : Number.POSITIVE_INFINITY;
  if (entry && age <= FRESH_MS) return entry.data;
  const load = musicLibraryCache.load(scoped, loader);
  if (!entry || age > USABLE_MS) return load;
  load.catch(() => {});
  return entry.data;
}

export function peekMusicLibraryCache<Value>(key: string): Value | undefined {
  const entry = musicLibraryCache.entry<Value>(scopedKey(key));
  return entry && Date.now() - entry.updatedAt <= USABLE_MS ? entry.data : undefined;
}

export const invalidateMusicLibraryCache = (): void => musicLibraryCache.invalidate();
