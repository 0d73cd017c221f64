import { useEffect, useState } from 'react';
import { onWake, type WakeEvent } from '../dom/wakeEvents';
import { useLatest } from './useLatest';

/** Calls the newest `listener` at each of the events, which can't change while the component is mounted. */
export function useOnWake(events: readonly WakeEvent[], listener: () => unknown): void {
  const [wakeOn] = useState(events);
  const latest = useLatest(listener);
  useEffect(() => onWake(wakeOn, () => void latest.current()), [wakeOn, latest]);
}
