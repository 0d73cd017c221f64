import { layerElements, onLayersChange } from '@/lib/dom/layers';
import type { Screen } from '../../model/placement';

const NAV_SELECTORS = ['.bottom-nav-fixed .bottom-nav', '.dv2-nav-wrap'];
const PAGE_BAR_ATTRIBUTE = 'data-bottom-bar';
/** A bar that ends further above the visible bottom edge, as on a short page, doesn't overlap the player. */
const PAGE_BAR_REACH_PX = 150;

const findNavs = (): Element[] => NAV_SELECTORS.flatMap((selector) => document.querySelector(selector) ?? []);

/** Only the visible ones: a layer covers the bars of the page and of the layers below. */
function findPageBars(): Element[] {
  const layers = layerElements();
  const top = layers.pop();
  const covered = top ? [document.getElementById('root'), ...layers] : [];
  return [...document.querySelectorAll(`[${PAGE_BAR_ATTRIBUTE}]`)].filter(
    (bar) => top?.contains(bar) || !covered.some((layer) => layer?.contains(bar)),
  );
}

const visibleRects = (elements: Element[]): DOMRect[] =>
  elements
    .filter((element) => getComputedStyle(element).visibility !== 'hidden')
    .map((element) => element.getBoundingClientRect())
    .filter(({ width, height }) => width > 0 && height > 0);

const measureBottomNavHeight = (): number => visibleRects(findNavs())[0]?.height ?? 0;

function measurePageBarHeight(): number {
  const { innerHeight, visualViewport } = window;
  const visibleBottom = Math.min(innerHeight, visualViewport?.height ?? innerHeight);
  const bars = visibleRects(findPageBars()).filter(
    ({ bottom }) => bottom > visibleBottom - PAGE_BAR_REACH_PX,
  );
  return Math.max(0, ...bars.map(({ top }) => innerHeight - top));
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
  pageBarHeight: measurePageBarHeight(),
  ...readSafeAreaInsets(),
});

/**
 * Measures the screen after anything that may have changed it, at most once for each frame. Returns
 * a cleanup function.
 */
export function watchScreen(onMeasure: (screen: Screen) => void): () => void {
  const listening = new AbortController();
  const stopFollowingLayers = onLayersChange(schedule);
  const observer = new MutationObserver(schedule);
  const sizes = new ResizeObserver(schedule);
  const appearance = { attributeFilter: ['style', 'class'] };
  let watched: Element[] = [];
  let frame = 0;

  function schedule(): void {
    frame ||= requestAnimationFrame(measure);
  }

  function measure(): void {
    frame = 0;
    const bars = [...findNavs(), ...findPageBars()];
    for (const gone of watched.filter((bar) => !bars.includes(bar))) sizes.unobserve(gone);
    for (const added of bars.filter((bar) => !watched.includes(bar))) {
      observer.observe(added, appearance);
      sizes.observe(added);
    }
    watched = bars;
    onMeasure(measureScreen());
  }

  observer.observe(document.documentElement, appearance);
  observer.observe(document.body, { childList: true, subtree: true, attributeFilter: [PAGE_BAR_ATTRIBUTE] });
  window.addEventListener('resize', schedule, { signal: listening.signal });
  window.visualViewport?.addEventListener('resize', schedule, { signal: listening.signal });
  // A bar that slides in with its page reaches its position only when the animation ends.
  for (const event of ['animationend', 'transitionend']) {
    document.addEventListener(event, schedule, { signal: listening.signal });
  }
  measure();

  return () => {
    listening.abort();
    stopFollowingLayers();
    observer.disconnect();
    sizes.disconnect();
    cancelAnimationFrame(frame);
  };
}
