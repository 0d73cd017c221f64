import type { Screen } from '../../model/placement';

const NAV_SELECTORS = ['.bottom-nav-fixed .bottom-nav', '.dv2-nav-wrap'];

const findNavs = (): Element[] => NAV_SELECTORS.flatMap((selector) => document.querySelector(selector) ?? []);

function measureBottomNavHeight(): number {
  for (const nav of findNavs()) {
    const { width, height } = nav.getBoundingClientRect();
    if (width > 0 && height > 0 && getComputedStyle(nav).visibility !== 'hidden') return height;
  }
  return 0;
}

function readSafeAreaInsets(): Pick<Screen, 'safeTop' | 'safeBottom'> {
  const style = getComputedStyle(document.documentElement);
  const largest = (...properties: string[]) =>
    Math.max(...properties.map((property) => Number.parseFloat(style.getPropertyValue(property)) || 0));
  return {
    safeTop: largest('--app-safe-content-top', '--safe-top'),
    safeBottom: largest('--app-safe-interactive-bottom', '--safe-bottom'),
  };
}

export const measureScreen = (): Screen => ({
  width: window.innerWidth,
  height: window.innerHeight,
  navHeight: measureBottomNavHeight(),
  ...readSafeAreaInsets(),
});

/** Measures, at most once a frame, after anything that may have changed the screen. Returns a cleanup function. */
export function watchScreen(onMeasure: (screen: Screen) => void): () => void {
  const listening = new AbortController();
  const observer = new MutationObserver(schedule);
  const appearance = { attributeFilter: ['style', 'class'] };
  const watched = new WeakSet<Element>();
  let frame = 0;

  function schedule(): void {
    frame ||= requestAnimationFrame(measure);
  }

  function measure(): void {
    frame = 0;
    for (const nav of findNavs()) {
      if (!watched.has(nav)) observer.observe(nav, appearance);
      watched.add(nav);
    }
    onMeasure(measureScreen());
  }

  observer.observe(document.documentElement, appearance);
  observer.observe(document.body, { childList: true, subtree: true });
  window.addEventListener('resize', schedule, { signal: listening.signal });
  window.visualViewport?.addEventListener('resize', schedule, { signal: listening.signal });
  measure();

  return () => {
    listening.abort();
    observer.disconnect();
    cancelAnimationFrame(frame);
  };
}
