import { useEffect, useRef } from 'react';
import { focusContainer } from '@/lib/dom/focusContainer';

const VIEWS = { list: '.gmp-panel', bar: '.gmp-bar', dot: '.gmp-dot-hit' };

/** The pressed button disappears together with its view, so the view that replaces it takes the focus. */
export function useFocusOnChange(shown: keyof typeof VIEWS | 'full'): void {
  const last = useRef(shown);
  useEffect(() => {
    if (last.current === shown) return;
    last.current = shown;
    const focused = document.activeElement;
    const isLost = !focused || focused === document.body || focused.matches('.gmp-dot-hidden');
    // The full screen is a dialog, which does this itself.
    const view = shown === 'full' ? null : document.querySelector<HTMLElement>(VIEWS[shown]);
    if (!isLost || !view) return;
    if (shown === 'dot') view.focus({ preventScroll: true });
    else focusContainer(view);
  }, [shown]);
}
