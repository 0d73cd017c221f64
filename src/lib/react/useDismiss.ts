import { type RefObject, useEffect } from 'react';
import { openLayer } from '../dom/layers';
import { useLatest } from './useLatest';

/** While `active`, reports Escape, and a press or the focus landing outside the element. */
export function useDismiss(
  element: RefObject<Element | null>,
  active: boolean,
  onDismiss: (cause: 'outside' | 'escape') => void,
): void {
  const latest = useLatest(onDismiss);
  useEffect(() => {
    if (!active) return;
    const dismissFromOutside = ({ target }: Event) => {
      if (!element.current?.contains(target as Node)) latest.current('outside');
    };
    const closeLayer = openLayer({ onEscape: () => latest.current('escape') });
    // Both, because a tap doesn't move the focus in every web view.
    document.addEventListener('pointerdown', dismissFromOutside, true);
    document.addEventListener('focusin', dismissFromOutside);
    return () => {
      closeLayer();
      document.removeEventListener('pointerdown', dismissFromOutside, true);
      document.removeEventListener('focusin', dismissFromOutside);
    };
  }, [element, active, latest]);
}
