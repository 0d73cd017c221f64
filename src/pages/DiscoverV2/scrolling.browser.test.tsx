/*
 * Tests the lazy card and the scroll helpers on a small page with real layout. `openPage` builds
 * the scroll container and registers its own cleanup; the tests then move the page and read back
 * its text or its position.
 */
import { settle } from '@testing/react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { setPlayerFullscreen } from '@/state/playerFullscreen';
import { LazyViewport } from './LazyViewport';
import { dampedWheelScroll, keepPlace } from './scrolling';

/** A page 200 px high, with a card 1000 px down. */
async function openPage() {
  const page = document.body.appendChild(document.createElement('div'));
  page.className = 'dv2-page';
  page.style.cssText = 'height: 200px; overflow: auto';
  const root = createRoot(page);
  // Registered before the first render, so that a failing test cleans up too. It also undoes the
  // stub of `innerHeight`.
  onTestFinished(() => {
    root.unmount();
    page.remove();
    vi.unstubAllGlobals();
  });
  await settle(() =>
    root.render(
      <div style={{ paddingTop: 1000 }}>
        <LazyViewport pauseDelay={0}>
          {(mounted, active) => <p className="dv2-canvas-area">{mounted && (active ? 'active' : 'idle')}</p>}
        </LazyViewport>
      </div>,
    ),
  );
  return page;
}

test('a card starts shortly before it is visible, and pauses when far away or covered by the player', async () => {
  const page = await openPage();
  const state = () => page.textContent;
  // The card starts 800 px below the visible part and isn't mounted, so the paragraph is empty.
  expect(state()).toBe('');
  // The visible part now ends at 800 px, still 200 px above the card, which must already run.
  page.scrollTop = 600;
  await expect.poll(state).toBe('active');
  await settle(() => setPlayerFullscreen(true));
  expect(state()).toBe('idle');
  await settle(() => setPlayerFullscreen(false));
  expect(state()).toBe('active');
  page.scrollTop = 0;
  // Idle rather than empty: a card that has once been mounted stays mounted.
  await expect.poll(state).toBe('idle');
});

test('a wheel scrolls in damped, bounded steps, and the place is kept for the next visit', async () => {
  const page = await openPage();
  // Makes the step limit 0.3 * 700 = 210 px, which lies inside the bounds of 96 and 260.
  vi.stubGlobal('innerHeight', 700);
  onTestFinished(dampedWheelScroll(page));
  const scrolledBy = (event: WheelEvent) => {
    page.scrollTop = 0;
    page.dispatchEvent(event);
    return page.scrollTop;
  };
  expect(scrolledBy(new WheelEvent('wheel', { deltaY: 100, ctrlKey: true }))).toBe(0);
  // Damping alone would give 2000 * 0.44 = 880 px, so the limit applies.
  expect(scrolledBy(new WheelEvent('wheel', { deltaY: 2000 }))).toBe(210);

  const leave = keepPlace(page, 'somebody');
  page.scrollTop = 300;
  // The position is noted in a scroll listener, and the browser sends that event later. Leaving
  // before it would lose the 300.
  await new Promise((resolve) => page.addEventListener('scroll', resolve, { once: true }));
  // From here on the page is no longer tracked for this user, so the jump to 0 doesn't replace the
  // 300.
  leave();
  page.scrollTop = 0;
  keepPlace(page, 'somebody else');
  expect(page.scrollTop).toBe(0);
  keepPlace(page, 'somebody');
  expect(page.scrollTop).toBe(300);
});
