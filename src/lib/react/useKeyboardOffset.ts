import { useEffect, useState } from 'react';

/** The keyboard slides in after the field has the focus, and not every web view reports its end. */
const SETTLED_MS = 300;

interface KeyboardRoom {
  /** Browser bars change the visible height, too. A keyboard takes more than this. */
  fromPx: number;
  gapPx: number;
}

/** The distance from the page's bottom edge at which a bar stays above the on-screen keyboard. */
export function useKeyboardOffset(isFollowing: boolean, { fromPx, gapPx }: KeyboardRoom): number {
  const [offset, setOffset] = useState(0);

  useEffect(() => {
    const viewport = window.visualViewport;
    if (!isFollowing || !viewport) return;
    let frame = 0;
    const measure = () => {
      // Safari has already moved the page up by the top offset.
      const keyboard = window.innerHeight - viewport.height - viewport.offsetTop;
      setOffset(keyboard > fromPx ? keyboard + gapPx : 0);
    };
    const measureSoon = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(measure);
    };
    measure();
    const timer = setTimeout(measure, SETTLED_MS);
    viewport.addEventListener('resize', measureSoon);
    viewport.addEventListener('scroll', measureSoon);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
      viewport.removeEventListener('resize', measureSoon);
      viewport.removeEventListener('scroll', measureSoon);
      setOffset(0);
    };
  }, [isFollowing, fromPx, gapPx]);

  return offset;
}
