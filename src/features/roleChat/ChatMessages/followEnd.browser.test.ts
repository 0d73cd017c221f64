/*
 * Checks followEnd against real layout, since it depends on measured heights and ResizeObserver.
 * The steps build on each other: the scroll position left by one is the start of the next.
 */
import { expect, onTestFinished, test } from 'vitest';
import { createElement } from '@/lib/dom/createElement';
import { followEnd } from './followEnd';

/** Observers are called in the order of their creation, so this one runs after the list's own. */
function resize(element: HTMLElement, heightPx: number): Promise<void> {
  element.style.height = `${heightPx}px`;
  return new Promise((resolve) => {
    // A new observer reports once even if the size is unchanged, so the promise resolves after the
    // next layout.
    const sizes = new ResizeObserver(() => resolve(sizes.disconnect()));
    sizes.observe(element);
  });
}

test('the list follows its end only for a reader who is there, until a new item is added', async () => {
  const content = createElement('div', '');
  const list = document.body.appendChild(createElement('div', '', content));
  list.style.cssText = 'height: 300px; overflow: hidden';
  onTestFinished(followEnd(list));
  onTestFinished(() => list.remove());

  // The end is at 1000 - 200 = 800.
  await resize(content, 1000);
  await resize(list, 200);
  expect(list.scrollTop).toBe(800);

  // The reader leaves the end, so shrinking the list must not move it.
  list.scrollTop = 50;
  await resize(list, 100);
  expect(list.scrollTop).toBe(50);

  await resize(content, 1200);
  expect(list.scrollTop).toBe(50);
  // The added child is empty; its presence alone brings the following back, to 1300 - 100 = 1200.
  content.append(createElement('div', ''));
  await resize(content, 1300);
  expect(list.scrollTop).toBe(1200);
});
