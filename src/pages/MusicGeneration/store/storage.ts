import { asList, parseJson } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import {
  clearMusicPageKeys,
  getUserScopedItem,
  type MUSIC_PAGE_KEYS,
  removeUserScopedItem,
  setUserScopedItem,
} from '@/services/music/musicPageKeys';
import { type PendingMusicRun, parsePendingRun } from '../run/pendingRun';

type PageKey = (typeof MUSIC_PAGE_KEYS)[number];

export type PageStorage = ReturnType<typeof pageStorage>;

/**
 * The stored values of one user. The storage functions always use the current account, so work that outlives
 * its user's session must neither read nor write through them.
 */
export function pageStorage(userId: string, signal: AbortSignal) {
  const isOwn = () => !signal.aborted && getAuthUid() === userId;

  const text = (key: PageKey): string => (isOwn() && getUserScopedItem(key)) || '';
  const json = (key: PageKey): unknown => parseJson(text(key));

  /** Texts are stored as they are and other values as JSON; null removes the key. */
  function write(values: Partial<Record<PageKey, unknown>>): void {
    if (!isOwn()) return;
    for (const [key, value] of Object.entries(values)) {
      if (value === null) removeUserScopedItem(key);
      else setUserScopedItem(key, typeof value === 'string' ? value : JSON.stringify(value));
    }
  }

  return {
    text,
    json,
    write,
    pendingRun: () => parsePendingRun(json('vm_pending_gen')),
    setPendingRun: (run: PendingMusicRun | null) => write({ vm_pending_gen: run }),
    /** Runs that still lacked songs when the next one was started. */
    missedRuns: () => asList(json('vm_missed_runs')).flatMap((run) => parsePendingRun(run) ?? []),
    setMissedRuns: (runs: PendingMusicRun[]) => write({ vm_missed_runs: runs.length > 0 ? runs : null }),
    clear(): void {
      if (isOwn()) clearMusicPageKeys();
    },
  };
}
