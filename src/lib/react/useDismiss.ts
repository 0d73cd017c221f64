import { type RefObject, useEffect } from 'react';
import { swallowPress } from '../gestures/swallowClick';
import { useLatest } from './useLatest';
import { useLayer } from './useLayer';

/**
 * While `active`, reports Escape, back, and a press or focus outside the element and its `trigger`. The press has no
 * other effect.
 */
export function useDismiss(
  element: RefObject<Element | null>,
  active: boolean,
  onDismiss: (cause: 'outside' | 'escape') => void,
  trigger?: RefObject<Element | null>,
): void {
  const latest = useLatest(onDismiss);
  useLayer(active, () => onDismiss('escape'));
  useEffect(() => {
    if (!active) return;
    const dismissFromOutside = (event: Event) => {
      const isInside = [element, trigger].some((part) => part?.current?.contains(event.target as Node));
      if (isInside) return;
      if (event instanceof PointerEvent) swallowPress(event);
      latest.current('outside');
    };
    document.addEventListener('pointerdown', dismissFromOutside, true);
    document.addEventListener('focusin', dismissFromOutside);
    return () => {
      document.removeEventListener('pointerdown', dismissFromOutside, true);
      document.removeEventListener('focusin', dismissFromOutside);
    };
  }, [element, trigger, active, latest]);
}
