/*
 * Drives the viewport gesture with a fake viewport at offset 100 and zoom 20, whose playhead line
 * is at x 150.
 */
import { expect, it, vi } from 'vitest';
import { createViewportGesture } from './viewportGesture';

const at = (pointerId: number, clientX: number, clientY = 0) => ({ pointerId, clientX, clientY });

function pressed() {
  const viewport = {
    offset: () => 100,
    zoom: () => 20,
    fromCenter: (x: number) => x - 150,
    scrubTo: vi.fn(),
    zoomTo: vi.fn(),
  };
  const gesture = createViewportGesture(viewport);
  gesture.down(at(1, 150));
  return { ...viewport, gesture };
}

// The first move is shorter than 6 pixels; the second is too steep, as 5 is less than 10 * 1.1.
it.each([
  [5, 0, []],
  [5, 10, []],
  [-30, 10, [[130]]],
])('a move by (%d, %d) scrolls to %j', (dx, dy, offsets) => {
  const { gesture, scrubTo } = pressed();
  gesture.move(at(1, 150 + dx, dy));
  gesture.up(at(1, 0));
  expect(scrubTo.mock.calls).toEqual(offsets);
  expect(gesture.hasPanned()).toBe(offsets.length > 0);
});

// The fingers' centre, 190, is 40 pixels right of the line: (100 + 40) / 20 = 7 seconds. Their
// distance doubles from 80 to 160, and so does the zoom.
it('a pinch zooms about the time between the fingers, and the last finger does not pan', () => {
  const { gesture, scrubTo, zoomTo } = pressed();
  gesture.down(at(2, 230));
  gesture.move(at(2, 310));
  gesture.up(at(2, 310));
  gesture.move(at(1, 20));
  expect(zoomTo.mock.calls).toEqual([[40, 7, 40]]);
  expect(scrubTo).not.toHaveBeenCalled();
});
