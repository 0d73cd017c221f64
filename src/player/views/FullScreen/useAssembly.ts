/*
 * Drives the flight of the controls between the panel and the full screen through three phases:
 * `preparing`, `assembled` and `exiting`. The phase goes to the caller for its class names, while
 * the running animations stay in a ref so that an exit can stop them midway.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { afterTwoFrames } from '@/lib/async/frames';
import { useLatest } from '@/lib/react/useLatest';
import { type AssemblyRects, prepareAssembly, prepareDisassembly, startAssembly } from './assembly';

/**
 * Must outlast the slowest flight: `morph` starts after 330 × 0.45, rounded to 149 ms, and flies
 * for 320 ms, so it lands at 469 ms.
 */
const ASSEMBLED_AFTER_MS = 500;
/**
 * The style sheet animates the exit, so this has to cover its transitions; a shorter time would
 * cut them off.
 */
const EXIT_MS = 220;

type Phase = 'preparing' | 'assembled' | 'exiting';

/**
 * Plays the assembly animation when the full screen mounts. `exitFullscreen` plays it in reverse and
 * then calls `onExited`.
 */
export function useAssembly(root: RefObject<HTMLElement | null>, panel: AssemblyRects, onExited: () => void) {
  const [phase, setPhase] = useState<Phase>('preparing');
  const flights = useRef<Animation[]>([]);
  const latestOnExited = useLatest(onExited);

  // A layout effect, so that the offsets are set before the first paint and the controls don't
  // flash at their final places.
  useLayoutEffect(() => {
    const element = root.current;
    if (phase !== 'preparing' || !element) return;
    prepareAssembly(element, panel);
    let timer: number | undefined;
    const cancelStart = afterTwoFrames(() => {
      flights.current = startAssembly(element, panel);
      timer = window.setTimeout(() => setPhase('assembled'), ASSEMBLED_AFTER_MS);
    });
    // Also runs when the phase changes. Without it, an exit during the flight would be followed by
    // the timer setting `assembled` over `exiting`, and `onExited` wouldn't be called.
    return () => {
      cancelStart();
      clearTimeout(timer);
    };
  }, [phase, root, panel]);

  useEffect(() => {
    if (phase !== 'exiting') return;
    const timer = setTimeout(() => latestOnExited.current(), EXIT_MS);
    return () => clearTimeout(timer);
  }, [phase, latestOnExited]);

  useEffect(
    () => () => {
      for (const flight of flights.current) flight.cancel();
    },
    [],
  );

  function exitFullscreen(): void {
    // A second call during the exit does nothing, so the targets aren't measured again from
    // controls that are already leaving.
    if (phase === 'exiting' || !root.current) return;
    // Comes before the phase change, because the exit's transitions have to start from the stopped
    // positions.
    prepareDisassembly(root.current, panel, flights.current);
    setPhase('exiting');
  }

  return { phase, exitFullscreen };
}
