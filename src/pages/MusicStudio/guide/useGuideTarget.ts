import { useEffect, useState } from 'react';
import { rectAround, watchLayout } from '@/lib/dom/watchLayout';

/** The entries are still flying in during the hub's first second. */
const REMEASURE_AFTER_MS = [120, 360, 900, 1400];

const measure = (anchor: string) => ({
  target: rectAround(`[data-guide="${anchor}"]`),
  viewport: { width: window.innerWidth, height: window.innerHeight },
});

/** Where the elements with this `data-guide` value are in the window, kept current while things move. */
export function useGuideTarget(anchor: string) {
  const [measured, setMeasured] = useState(() => measure(anchor));
  useEffect(() => watchLayout(() => setMeasured(measure(anchor)), REMEASURE_AFTER_MS), [anchor]);
  return measured;
}
