import { type RefObject, useEffect, useRef, useState } from 'react';
import { useLayer } from '@/lib/react/useLayer';

const SCROLLING_AREA = '.mv-editor-body';

/**
 * Full-screen mode for an element of the editor. The browser loses the scroll position, so it is restored
 * afterwards.
 */
export function useFullscreen(target: RefObject<HTMLElement | null>, onFailure: () => void) {
  const [isFullscreen, setFullscreen] = useState(false);
  const scrollTop = useRef(0);

  useEffect(() => {
    let frame = 0;
    function onChange(): void {
      const isOn = document.fullscreenElement === target.current;
      setFullscreen(isOn);
      if (isOn) return;
      frame = requestAnimationFrame(() =>
        target.current?.closest(SCROLLING_AREA)?.scrollTo({ top: scrollTop.current }),
      );
    }
    document.addEventListener('fullscreenchange', onChange);
    return () => {
      cancelAnimationFrame(frame);
      document.removeEventListener('fullscreenchange', onChange);
    };
  }, [target]);

  async function toggle(): Promise<void> {
    const element = target.current!;
    try {
      if (document.fullscreenElement === element) return await document.exitFullscreen();
      scrollTop.current = element.closest(SCROLLING_AREA)?.scrollTop ?? 0;
      // Not available on iPhones, which also ends in `onFailure`.
      await element.requestFullscreen();
    } catch {
      onFailure();
    }
  }

  useLayer(isFullscreen, toggle);

  return { isFullscreen, toggle };
}
