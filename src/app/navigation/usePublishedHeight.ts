import { type RefObject, useLayoutEffect, useRef } from 'react';

/** Lets pages lay themselves out before the tabs are known. */
const BOTTOM_NAV_MIN_HEIGHT = 56;

function publish(navHeight: number, barHeight: number): void {
  const { style } = document.documentElement;
  style.setProperty('--bottom-nav-height', `${navHeight}px`);
  style.setProperty('--bottom-nav-bar-height', `${barHeight}px`);
}

/** Publishes the navigation's height to the style sheets: the whole, and that of the bar alone. */
export function usePublishedHeight(
  nav: RefObject<HTMLElement | null>,
  bar: RefObject<HTMLElement | null>,
  visible: boolean,
  tabCount: number,
): void {
  const heights = useRef<[nav: number, bar: number]>([BOTTOM_NAV_MIN_HEIGHT, BOTTOM_NAV_MIN_HEIGHT]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: other tabs change the bar's height.
  useLayoutEffect(() => {
    if (!visible) {
      publish(0, 0);
      return;
    }
    const measure = () => {
      const navHeight = nav.current?.getBoundingClientRect().height ?? 0;
      const barHeight = bar.current?.getBoundingClientRect().height ?? navHeight;
      heights.current = [
        Math.max(navHeight, BOTTOM_NAV_MIN_HEIGHT),
        Math.max(barHeight, BOTTOM_NAV_MIN_HEIGHT),
      ];
      publish(...heights.current);
    };
    let frame = 0;
    const measureSoon = () => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(measure);
    };

    // Measuring forces a layout. With the likely heights set before, the page needn't be restyled afterwards.
    publish(...heights.current);
    measure();
    window.addEventListener('resize', measureSoon);
    const sizes = new ResizeObserver(measureSoon);
    for (const element of [nav.current, bar.current]) if (element) sizes.observe(element);
    return () => {
      cancelAnimationFrame(frame);
      window.removeEventListener('resize', measureSoon);
      sizes.disconnect();
      publish(0, 0);
    };
  }, [nav, bar, visible, tabCount]);
}
