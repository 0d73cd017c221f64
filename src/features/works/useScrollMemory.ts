import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import {
  captureScrollSnapshot,
  restoredIndex,
  restoreScrollSnapshot,
  type ScrollSnapshot,
} from './scrollSnapshot';

/** For as long as the app runs. */
const scrollMemory = new Map<string, ScrollSnapshot>();

/**
 * Remembers the scroll position of a list of cards under `memoryKey`, and restores it once they are shown. Each card
 * names its item in `data-card-id`, and the first `startIndex` of them have to be rendered at once.
 */
export function useScrollMemory(memoryKey: string, items: readonly { id: string }[]) {
  const hasCards = items.length > 0;
  const snapshot = useMemo(() => scrollMemory.get(memoryKey), [memoryKey]);
  const list = useRef<HTMLDivElement>(null);
  // Until the position is restored the list scrolls by itself, which must not overwrite the saved one.
  const restoredKey = useRef<string | null>(null);
  const openedWorkId = useRef<string>(undefined);

  const save = useCallback(() => {
    if (!list.current || restoredKey.current !== memoryKey) return;
    scrollMemory.set(memoryKey, captureScrollSnapshot(list.current, openedWorkId.current));
  }, [memoryKey]);

  const latestSave = useLatest(save);
  // A user who taps while the list is still moving leaves before its last "scroll" event.
  useLayoutEffect(() => () => latestSave.current(), [latestSave]);

  useLayoutEffect(() => {
    const element = list.current;
    if (!hasCards || !element) return;
    let frame = 0;
    if (snapshot) {
      // Immediately, so that the top never flashes, and again once the bottom navigation has its height.
      restoreScrollSnapshot(element, snapshot);
      frame = requestAnimationFrame(() => {
        frame = requestAnimationFrame(() => {
          restoreScrollSnapshot(element, snapshot);
          restoredKey.current = memoryKey;
        });
      });
    } else restoredKey.current = memoryKey;
    return () => {
      cancelAnimationFrame(frame);
      restoredKey.current = null;
    };
  }, [memoryKey, snapshot, hasCards]);

  function saveAnchoredOn(workId: string): void {
    openedWorkId.current = workId;
    save();
  }

  return { list, startIndex: restoredIndex(items, snapshot), save, saveAnchoredOn };
}
