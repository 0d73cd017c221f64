import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { whenIdle } from '@/lib/async/idle';
import { observeNearViewport } from '@/lib/dom/nearViewport';
import { isTooLarge } from '@/services/media/thumbnailCache/limits';
import { evictThumbnail, loadCachedThumbnail } from '@/services/media/thumbnailCache/load';
import { clearThumbnailLoadedMark, markThumbnailLoaded } from '@/services/media/thumbnailCache/loadedMarks';
import { markThumbnailDecoded } from '@/services/media/thumbnailCache/objectUrls';
import { isThumbnailScopeCurrent, thumbnailCacheScope } from '@/services/media/thumbnailCache/scope';
import {
  findCopy,
  firstImage,
  type ImageInputs,
  type ImageState,
  isSameImage,
  type Showing,
} from './imageState';

const NEAR_PX = 400;

/** What the element shows now, and the handlers for its load and error events. */
export function useCachedImage(element: RefObject<HTMLImageElement | null>, inputs: ImageInputs) {
  const [state, setState] = useState(() => firstImage(inputs));
  let shown = state;
  if (!isSameImage(state.showing, inputs)) {
    shown = firstImage(inputs);
    setState(shown);
  }
  const { showing, url, decoded, loadedUrl, nearViewport } = shown;

  const shownNow = useRef<Showing | null>(null);
  useLayoutEffect(() => {
    shownNow.current = showing;
    return () => {
      shownNow.current = null;
    };
  }, [showing]);

  const change = useCallback((of: Showing, changes: Partial<ImageState>) => {
    setState((current) => {
      const isNews = Object.entries(changes).some(
        ([name, value]) => current[name as keyof ImageState] !== value,
      );
      return current.showing === of && isNews ? { ...current, ...changes } : current;
    });
  }, []);

  useEffect(() => {
    if (nearViewport || !element.current) return;
    return observeNearViewport(element.current, NEAR_PX, () => change(showing, { nearViewport: true }));
  }, [element, nearViewport, showing, change]);

  useEffect(() => {
    if (!nearViewport) return;
    void findCopy(showing).then((copy) => {
      if (copy && !showing.settled) change(showing, copy);
    });
  }, [nearViewport, showing, change]);

  const noteLoaded = useCallback(() => {
    notePainted(showing, url);
    showing.settled = true;
    change(showing, { failed: false, loadedUrl: url });
  }, [showing, url, change]);

  // The browser may have loaded the image before the load event could be handled.
  useLayoutEffect(() => {
    const image = element.current;
    if (!image || !url || decoded || loadedUrl === url) return;
    const isLoaded = image.getAttribute('src') === url && image.complete && image.naturalWidth > 0;
    if (isLoaded && !isTooLarge(image, showing.source)) noteLoaded();
  });

  /**
   * Resolves to false when the image can't be shown, and to true when another source is tried or the result
   * is no longer needed.
   */
  const recover = useCallback(async (): Promise<boolean> => {
    const { cacheKey, source, cacheMode } = showing;
    clearThumbnailLoadedMark(cacheKey, source);
    change(showing, { loadedUrl: '', failed: true });
    if (url !== source) {
      if (cacheMode === 'local-first') void evictThumbnail(cacheKey);
      if (source) change(showing, { url: source, decoded: false });
      return source !== '';
    }
    if (showing.retried) return false;
    showing.retried = true;
    const copy = source ? await loadCachedThumbnail(cacheKey, source, { download: false }) : null;
    if (copy) change(showing, { url: copy, decoded: false, failed: false });
    return copy !== null || shownNow.current !== showing;
  }, [showing, url, change]);

  return { shown, noteLoaded, recover };
}

/** Records that the image can be painted at once from now on, and stores a local copy where one is wanted. */
function notePainted({ cacheKey, source, cacheMode }: Showing, url: string): void {
  if (url !== source) {
    if (source) markThumbnailDecoded(cacheKey, source, url);
    return;
  }
  markThumbnailLoaded(cacheKey, source);
  if (cacheMode !== 'local-first' || !cacheKey) return;
  const scope = thumbnailCacheScope();
  whenIdle(
    () => {
      if (isThumbnailScopeCurrent(scope)) void loadCachedThumbnail(cacheKey, source);
    },
    { timeoutMs: 1200, fallbackMs: 0 },
  );
}
