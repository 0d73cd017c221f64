import { type RefObject, useEffect, useState } from 'react';
import type { Size } from '@/lib/gestures/geometry';
import { isKeyboardOpening, stageScale } from './model/stage';

/** Follows the page's size, but doesn't shrink the stage for an on-screen keyboard. */
export function useStageScale(page: RefObject<HTMLElement | null>): number {
  const [scale, setScale] = useState(() => stageScale(window.innerWidth, window.innerHeight));

  useEffect(() => {
    let lastSize: Size | null = null;
    const observer = new ResizeObserver((entries) => {
      const size = entries.at(-1)!.contentRect;
      if (lastSize && isKeyboardOpening(lastSize, size)) return;
      lastSize = size;
      setScale(stageScale(size.width, size.height));
    });
    observer.observe(page.current!);
    return () => observer.disconnect();
  }, [page]);

  return scale;
}
