import { type RefObject, useEffect } from 'react';
import { openLayer } from '../dom/layers';
import { useLatest } from './useLatest';

/** While `active`, reports Escape, and a press or the focus landing outside the element and its `trigger`. */
export function useDismiss(
  element: RefObject<Element | null>,
  active: boolean,
  onDismiss: (cause: 'outside' | 'escape') => void,
  trigger?: RefObject<Element | null>,
): void {
  const latest = useLatest(onDismiss);
  useEffect(() => {
    if (!active) return;
    const dismissFromOutside = ({ target }: Event) => {
      const isInside = [element, trigger].some((part) => part?.current?.contains(target as Node));
      if (!isInside) latest.current('outside');
    };
    const closeLayer = openLayer({ onClose: () => latest.current('escape') });
    // Both, because a tap doesn't move the focus in every web view.
    document.addEventListener('pointerdown', dismissFromOutside, true);
    document.addEventListener('focusin', dismissFromOutside);
    return () => {
      closeLayer();
      document.removeEventListener('pointerdown', dismissFromOutside, true);
      document.removeEventListener('focusin', dismissFromOutside);
    };
  }, [element, trigger, active, latest]);
}
