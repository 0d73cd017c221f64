import { useEffect, useState } from 'react';
import { rectAround, watchLayout } from '@/lib/dom/watchLayout';
import type { Rect } from '@/lib/gestures/geometry';

/** Targets may still be sliding into place. */
const REMEASURE_AFTER_MS = [120, 360];

/** Follows the rectangle around the matching elements: null when none is shown, undefined until measured. */
export function useTargetRect(selector: string): Rect | null | undefined {
  const [rect, setRect] = useState<Rect | null>();

  useEffect(() => watchLayout(() => setRect(rectAround(selector)), REMEASURE_AFTER_MS), [selector]);

  return rect;
}
