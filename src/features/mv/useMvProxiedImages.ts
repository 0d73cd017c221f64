import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { webHostRequest } from '@/services/api/webHostRequest';
import type { MvImageItem } from '@/services/mv/mvImageSources';
import { DEFAULT_IMAGE_RETRY_DELAYS, type MvImageVariant } from '@/services/mv/mvImages';
import { createProxiedImageStore, type ProxiedImages } from '@/services/mv/proxiedImageStore';

export interface MvProxiedImages extends ProxiedImages {
  /** Loads an item's failed image again. */
  retry(itemId: string): void;
}

/**
 * Returns displayable URLs for the items' images. The list needn't be memoised: unchanged items aren't loaded
 * again.
 */
export function useMvProxiedImages(
  items: readonly MvImageItem[],
  retryDelays: readonly number[] = DEFAULT_IMAGE_RETRY_DELAYS,
  variant: MvImageVariant = 'thumbnail',
): MvProxiedImages {
  const [store] = useState(createProxiedImageStore);
  const images = useStore(store.state);

  useEffect(
    () => store.show(items, { fetchImage: webHostRequest, retryDelays, variant }),
    [store, items, retryDelays, variant],
  );
  useEffect(() => store.clear, [store]);

  return useMemo(() => ({ ...images, retry: store.retry }), [images, store]);
}
