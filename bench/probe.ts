/** The measuring functions that are installed in the page before the app's own scripts. */
interface Probe {
  /** Frames in which the app ran an animation callback. */
  frames: number;
  /** Browsers report only tasks of at least 50 ms. */
  longestTaskMs: number;
  /** Navigates as a link does. Resolves with the time until content shows, or null if none appears. */
  visit(path: string, contentSelector?: string): Promise<number | null>;
  navigate(path: string): void;
}

declare global {
  var benchProbe: Probe;
}

/** Runs in the page, so it can't refer to anything outside itself. */
export function installProbe(): void {
  const CONTENT_TIMEOUT_MS = 15_000;
  const LOADING = '[aria-busy="true"], [class*="loading"], [class*="skeleton"], [class*="spinner"]';

  const requestFrame = window.requestAnimationFrame.bind(window);
  const nextFrame = () => new Promise(requestFrame);
  const all = (selector: string) => [...document.querySelectorAll(selector)];
  const shows = (selector: string) =>
    all(selector).some(
      (element) => element.checkVisibility() && element.getBoundingClientRect().top < innerHeight,
    );
  // The navigation bar shows before the page's content does.
  const textLength = () =>
    all('nav').reduce((rest, nav) => rest - nav.textContent.length, document.body.textContent.length);

  const probe: Probe = {
    frames: 0,
    longestTaskMs: 0,
    navigate(path) {
      history.pushState({ idx: history.length, key: crypto.randomUUID() }, '', path);
      dispatchEvent(new PopStateEvent('popstate'));
    },
    async visit(path, contentSelector) {
      const textBefore = textLength();
      const hasContent = () =>
        contentSelector ? shows(contentSelector) : textLength() > textBefore && !shows(LOADING);

      const start = performance.now();
      probe.navigate(path);
      do {
        await nextFrame();
        if (performance.now() - start > CONTENT_TIMEOUT_MS) return null;
      } while (!hasContent());
      // Runs as soon as the frame is painted; a timer would also wait for the page's queued work.
      await scheduler.postTask(() => {}, { priority: 'user-blocking' });
      return performance.now() - start;
    },
  };
  globalThis.benchProbe = probe;

  let lastFrameTime = 0;
  window.requestAnimationFrame = (callback) =>
    requestFrame((time) => {
      if (time !== lastFrameTime) probe.frames += 1;
      lastFrameTime = time;
      callback(time);
    });

  new PerformanceObserver((tasks) => {
    for (const { duration } of tasks.getEntries())
      probe.longestTaskMs = Math.max(probe.longestTaskMs, duration);
  }).observe({ type: 'longtask' });
}
