import { useEffect, useMemo } from 'react';
import { type DebouncedSave, debouncedSave } from '../async/debouncedSave';
import { useLatest } from './useLatest';

/**
 * A debounced save that is also flushed when `scope` (a user or project id) changes or the component unmounts. A value goes to the `save` that was current when it was scheduled, so never to another scope.
 */
export function useDebouncedSave<Value>(
  scope: string | null,
  save: (value: Value) => unknown,
  delayMs: number,
): DebouncedSave<Value> {
  const latestSave = useLatest(save);
  const saver = useMemo((): DebouncedSave<Value> => {
    const jobs = debouncedSave((job: () => unknown) => job(), delayMs);
    return { ...jobs, schedule: (value) => jobs.schedule(latestSave.current.bind(null, value)) };
  }, [delayMs, latestSave]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new scope is what triggers the flush.
  useEffect(() => () => void saver.flush(), [saver, scope]);

  return saver;
}
