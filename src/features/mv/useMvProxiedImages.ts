import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import { bffFetch } from '@/services/api/bffFetch';
import type { MvImageItem } from '@/services/mv/mvImageSources';
import { DEFAULT_IMAGE_RETRY_DELAYS, type MvImageVariant } from '@/services/mv/mvImages';
import {
  createProxiedImageStore,
  type MvImageFetch,
  type ProxiedImages,
} from '@/services/mv/proxiedImageStore';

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
  fetchImage: MvImageFetch = bffFetch,
  retryDelays: readonly number[] = DEFAULT_IMAGE_RETRY_DELAYS,
  variant: MvImageVariant = 'thumbnail',
): MvProxiedImages {
  const [store] = useState(createProxiedImageStore);
  const images = useStore(store.state);

  useEffect(
    () => store.show(items, { fetchImage, retryDelays, variant }),
    [store, items, fetchImage, retryDelays, variant],
  );
  useEffect(() => store.clear, [store]);

  return useMemo(() => ({ ...images, retry: store.retry }), [images, store]);
}
