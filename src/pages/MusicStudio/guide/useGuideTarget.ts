import { useEffect, useState } from 'react';
import { type Box, enclosingBox } from '../model/guideLayout';

/** The entries are still flying in during the hub's first second. */
const REMEASURE_AFTER_MS = [120, 360, 900, 1400];

const viewportSize = () => ({ width: window.innerWidth, height: window.innerHeight });

function measure(anchor: string): Box | null {
  const elements = [...document.querySelectorAll(`[data-guide="${anchor}"]`)];
  return enclosingBox(elements.map((element) => element.getBoundingClientRect()));
}

/** Where the elements with this `data-guide` value are in the window, kept current while things move. */
export function useGuideTarget(anchor: string) {
  const [measured, setMeasured] = useState(() => ({ target: measure(anchor), viewport: viewportSize() }));

  useEffect(() => {
    let frame = 0;
    const update = () => setMeasured({ target: measure(anchor), viewport: viewportSize() });
    const updateNextFrame = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(update);
    };
    const timers = REMEASURE_AFTER_MS.map((delayMs) => setTimeout(update, delayMs));
    const listening = new AbortController();
    window.addEventListener('resize', updateNextFrame, { signal: listening.signal });
    window.addEventListener('scroll', updateNextFrame, { signal: listening.signal, capture: true });
    updateNextFrame();
    return () => {
      listening.abort();
      cancelAnimationFrame(frame);
      for (const timer of timers) clearTimeout(timer);
    };
  }, [anchor]);

  return measured;
}
