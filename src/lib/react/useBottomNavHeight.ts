import { useEffect } from 'react';

const PROPERTY = '--bottom-nav-height';

/** Reserves room at the bottom for a page with a bar of its own. Restores the earlier value on unmount. */
export function useBottomNavHeight(heightPx: number): void {
  // Not a layout effect: it must run after the one in which the navigation publishes its own height.
  useEffect(() => {
    const { style } = document.documentElement;
    const before = style.getPropertyValue(PROPERTY);
    const reserved = `${heightPx}px`;
    style.setProperty(PROPERTY, reserved);
    return () => {
      // The next page's navigation may have published its height already. An empty value removes the property.
      if (style.getPropertyValue(PROPERTY) === reserved) style.setProperty(PROPERTY, before);
    };
  }, [heightPx]);
}
