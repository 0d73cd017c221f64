import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { observeNearViewport } from './nearViewport';

const MARGIN_PX = 300;

/** The observer of Chrome 108 and iOS 16. */
function withoutScrollMargin(Observer: typeof IntersectionObserver) {
  return function OldObserver(callback: IntersectionObserverCallback, options: IntersectionObserverInit) {
    return new Observer(callback, { root: options.root, rootMargin: options.rootMargin });
  };
}

beforeEach(() => void vi.stubGlobal('IntersectionObserver', withoutScrollMargin(IntersectionObserver)));
afterEach(() => {
  vi.unstubAllGlobals();
  document.body.replaceChildren();
});

test("without scrollMargin, a page's scroller has the margin too, and fixed elements are still observed", async () => {
  const box = (cssText: string) => {
    const element = document.createElement('div');
    element.style.cssText = cssText;
    return element;
  };
  const parts = {
    ahead: box('height: 1000px'),
    far: box('height: 10px'),
    fixed: box('position: fixed; top: 0; width: 10px; height: 10px'),
  };
  const scroller = box('height: 100px; overflow-y: auto');
  scroller.append(box('height: 250px'), ...Object.values(parts));
  document.body.append(scroller);

  const near: string[] = [];
  for (const [name, part] of Object.entries(parts))
    observeNearViewport(part, MARGIN_PX, () => near.push(name));
  await expect.poll(() => [...near].sort()).toEqual(['ahead', 'fixed']);

  scroller.scrollTop = 1000;
  await expect.poll(() => near.slice(2)).toEqual(['far']);
});
