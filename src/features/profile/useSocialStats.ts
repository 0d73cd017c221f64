/*
 * Provides a profile's counters from the latest load or the stored copy, and lets the page adjust
 * them without waiting for a new load.
 */
import { useEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { LocalSwrEntry } from '@/lib/storage/localSwrEntry';
import type { StoredRecord } from '@/lib/storage/storedRecord';
import { fetchSocialStats, type SocialStats } from '@/services/social/socialStats';

type Counter = 'following_count' | 'followers_count';

/**
 * A profile's counters, loaded again at each navigation to the page. Until the first answer, they
 * come from `cache`, or are undefined.
 */
export function useSocialStats(profileId: string, cache?: StoredRecord<LocalSwrEntry<SocialStats>>) {
  // An empty id becomes a null key.
  const { data, reload, setData } = useLatestLoad(profileId || null, async () => {
    const fresh = await fetchSocialStats(profileId);
    cache?.write({ data: fresh, timestamp: Date.now() });
    return fresh;
  });

  const { key } = useLocation();
  // Starts with the current key, so that mounting doesn't trigger a second load beside the first
  // one.
  const seenKey = useRef(key);
  useEffect(() => {
    if (seenKey.current !== key) void reload();
    seenKey.current = key;
  }, [key, reload]);

  const stats = data ?? cache?.read()?.data;
  // Before the first answer the change is applied to the cached counters, and without those
  // nothing is set. A counter stops at 0, so 0 with a change of -1 stays 0.
  const addToCounter = (counter: Counter, change: number) =>
    setData((shown = stats) => shown && { ...shown, [counter]: Math.max(0, shown[counter] + change) });

  return { stats, reload, addToCounter };
}
