import { useEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import type { LocalSwrEntry } from '@/lib/storage/localSwrEntry';
import type { StoredRecord } from '@/lib/storage/storedRecord';
import { fetchSocialStats, type SocialStats } from '@/services/social/socialStats';

type Counter = 'following_count' | 'followers_count';

const NO_STATS: SocialStats = { posts_count: 0, following_count: 0, followers_count: 0, likes_received: 0 };

/**
 * A profile's counters, loaded again at each navigation to the page. Until the first answer, they
 * come from `cache`.
 */
export function useSocialStats(profileId: string, cache?: StoredRecord<LocalSwrEntry<SocialStats>>) {
  const { data, reload, setData } = useLatestLoad(profileId || null, async () => {
    const fresh = await fetchSocialStats(profileId);
    cache?.write({ data: fresh, timestamp: Date.now() });
    return fresh;
  });

  const { key } = useLocation();
  const seenKey = useRef(key);
  useEffect(() => {
    if (seenKey.current !== key) void reload();
    seenKey.current = key;
  }, [key, reload]);

  const stats = data ?? cache?.read()?.data ?? NO_STATS;
  const addToCounter = (counter: Counter, change: number) =>
    setData((shown = stats) => ({ ...shown, [counter]: Math.max(0, shown[counter] + change) }));

  return { stats, reload, addToCounter };
}
