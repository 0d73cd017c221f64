import { useEffect, useMemo } from 'react';
import { type DebouncedSave, debouncedSave, type SaveOptions } from '../async/debouncedSave';
import { useLatest } from './useLatest';

/**
 * A debounced save that is also flushed when `scope` (a user or project id) changes or the component unmounts. A
 * value goes to the `save` that was current when it was scheduled, so never to another scope.
 */
export function useDebouncedSave<Value>(
  scope: string | null,
  save: (value: Value) => unknown,
  delayMs: number,
  options?: () => Omit<SaveOptions<unknown>, 'merge'>,
): DebouncedSave<Value> {
  const latestSave = useLatest(save);
  const latestOptions = useLatest(options);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each scope gets a saver of its own.
  const saver = useMemo((): DebouncedSave<Value> => {
    const jobs = debouncedSave((job: () => unknown) => job(), delayMs, latestOptions.current?.());
    return { ...jobs, schedule: (value) => jobs.schedule(latestSave.current.bind(null, value)) };
  }, [scope, delayMs, latestSave, latestOptions]);

  useEffect(() => () => void saver.flush(), [saver]);

  return saver;
}
