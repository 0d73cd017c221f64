import { whenIdle } from '@/lib/async/idle';

/** How the player fills its lists after a sign-in without slowing the first screens. */

/** Before the 2nd to the 8th attempt of each list; after the last one the load gives up. */
export const PLAYER_RETRY_DELAYS_MS = [600, 1500, 3500, 7000, 12_000, 20_000, 30_000] as const;

/** Own queues go to the server this long after the last change. */
export const QUEUE_SYNC_DELAY_MS = 900;
export const QUEUES_PER_SYNC = 15;

/** While one of these is open, nothing loads. */
export const DEFERRED_PATHS: readonly string[] = ['/', '/splash'];
/** Here the page comes first, for a while. */
export const DISCOVER_PATHS: readonly string[] = ['/discover', '/discover-v2'];
export const DISCOVER_GRACE_MS = 3500;

/** What must be there before the next stage begins, successfully or not. */
export const CRITICAL_LOADS = { trialList: 1, ownPlaylists: 2, all: 3 } as const;
export const CATALOG_LOADS = { cachedQueues: 1, serverQueues: 2, favorites: 4, all: 7 } as const;

export const DETAIL_CONCURRENCY = 3;
export const DETAIL_REFRESH_MS = 300_000;
export const PREFETCHED_QUEUES = 20;
export const PREFETCH_CONCURRENCY = 1;

/** A play counts once this share of the song, and at least this time, has been heard. */
export const PLAY_REPORT_SHARE = 0.3;
export const PLAY_REPORT_MIN_MS = 5000;

export const deferToIdle = (task: () => void): (() => void) =>
  whenIdle(task, { timeoutMs: 2500, fallbackMs: 48 });
