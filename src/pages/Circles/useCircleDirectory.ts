import { useState } from 'react';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchCircles, fetchOwnCircles } from '@/services/social/circles';
import { fetchCircleCategories } from '@/services/social/posts';
import { storedCircleCategories, storedCircles } from './storedLists';

function readStored() {
  const circles = storedCircles.read();
  const categories = storedCircleCategories.read();
  return circles && categories && { circles, categories };
}

async function fetchAndStore() {
  const [circles, categories] = await Promise.all([fetchCircles(), fetchCircleCategories()]);
  storedCircles.write(circles);
  storedCircleCategories.write(categories);
  return { circles, categories };
}

/**
 * The newest public circles and their categories: the stored ones at once, then the fresh ones. The user's other
 * circles, which are private or older, come before them.
 */
export function useCircleDirectory(profileId: string | undefined) {
  const [stored] = useState(readStored);
  const fresh = useLatestLoad('circles', () => fetchAndStore().catch(logAndRethrow('加载圈子失败:')));
  const { circles = [], categories = [] } = fresh.data ?? stored ?? {};
  // They aren't stored with the device's lists, which every account sees.
  const own = useLatestLoad(profileId ?? null, () =>
    fetchOwnCircles(profileId!).catch(logAndRethrow('加载圈子失败:')),
  );
  const listed = new Set(circles.map(({ id }) => id));
  return {
    circles: [...(own.data ?? []).filter(({ id }) => !listed.has(id)), ...circles],
    categories,
    loading: fresh.loading && !stored,
    onRetry: fresh.error && !fresh.data && !stored ? fresh.reload : undefined,
  };
}
