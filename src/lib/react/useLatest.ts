import { type RefObject, useLayoutEffect, useRef } from 'react';

/** A reference that always holds the newest value, so that a new callback restarts no effect. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
