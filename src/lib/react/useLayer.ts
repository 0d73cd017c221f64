import { type RefObject, useLayoutEffect } from 'react';
import { type Layer, openLayer } from '../dom/layers';
import { useLatest } from './useLatest';

/** While `active`, Escape and the system's back call `onClose`, unless another layer has opened on top. */
export function useLayer(
  active: boolean,
  onClose: () => void,
  { passesBack, element }: Pick<Layer, 'passesBack'> & { element?: RefObject<Element | null> } = {},
): void {
  const latest = useLatest(onClose);
  // A layout effect, so that a dialog which opens together with a page's own layer lies above it.
  useLayoutEffect(() => {
    if (active) return openLayer({ passesBack, element: element?.current, onClose: () => latest.current() });
  }, [active, passesBack, element, latest]);
}
