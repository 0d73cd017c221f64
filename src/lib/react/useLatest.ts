import { type RefObject, useLayoutEffect, useRef } from 'react';

/** A ref that always holds the newest value, so that effects can call a new callback without running again. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
