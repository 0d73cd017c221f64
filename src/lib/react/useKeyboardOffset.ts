import { useEffect, useState } from 'react';

/** Browser bars change the visible height too; a keyboard takes more than this. */
const KEYBOARD_FROM_PX = 80;
const GAP_PX = 2;
/** The keyboard slides in after the field has the focus, and not every web view reports its end. */
const SETTLED_MS = 300;

function keyboardOffset({ height, offsetTop }: VisualViewport): number {
  const keyboard = window.innerHeight - height - offsetTop;
  return keyboard > KEYBOARD_FROM_PX ? keyboard + GAP_PX : 0;
}

/** The distance from the bottom edge at which a fixed bar stays above the on-screen keyboard. */
export function useKeyboardOffset(isFollowing: boolean, offsetOf = keyboardOffset): number {
  const [offset, setOffset] = useState(0);

  useEffect(() => {
    const viewport = window.visualViewport;
    if (!isFollowing || !viewport) return;
    let frame = 0;
    const measure = () => setOffset(offsetOf(viewport));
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
  }, [isFollowing, offsetOf]);

  return offset;
}
