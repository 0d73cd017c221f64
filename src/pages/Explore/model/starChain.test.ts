/*
 * Checks projection, gestures, wheel steps and selection without a DOM or canvas. Cameras and
 * skies are the real ones, pointer events are plain objects, and the selection test runs on fake
 * timers. The skies are random, so the expectations must hold for whatever positions are drawn.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { createCamera, findConceptNodeAt, projectConceptNode, wheelZoomStep } from './camera';
import { createSkyGestures } from './gestures';
import { createSky, selectConceptNode } from './sky';

const touch = (pointerId: number, clientX: number, timeStamp = 0) => ({
  pointerId,
  pointerType: 'touch',
  clientX,
  clientY: 0,
  timeStamp,
});

test('each star is found where it is drawn, and none far from all', () => {
  const { nodes } = createSky();
  // A size is needed, since at 0 by 0 all stars would share one point.
  const camera = { ...createCamera(), width: 390, height: 600 };
  expect(nodes.map((node) => findConceptNodeAt(nodes, camera, projectConceptNode(node, camera)))).toEqual(
    nodes,
  );
  // Stars lie within about 192 px of the centre (195, 300), and the corner is 358 px away, far
  // beyond a reach of at most 59 px.
  expect(findConceptNodeAt(nodes, camera, { x: 0, y: 0 })).toBeUndefined();
});

// Straddles both tap limits: 11 px and 299 ms are just inside, 12 px and 300 ms just outside.
test.each([
  { movedPx: 11, heldMs: 299, selects: true },
  { movedPx: 12, heldMs: 100, selects: false },
  { movedPx: 0, heldMs: 300, selects: false },
])('a touch of $movedPx px and $heldMs ms flings, and selects: $selects', ({ movedPx, heldMs, selects }) => {
  const camera = createCamera();
  const selectAt = vi.fn(() => true);
  const gestures = createSkyGestures(camera, selectAt);
  gestures.down(touch(1, 0));
  gestures.move(touch(1, movedPx));
  gestures.up(touch(1, movedPx, heldMs));
  expect(selectAt.mock.calls).toEqual(selects ? [[{ x: 0, y: 0 }]] : []);
  // 0.008 radians per pixel times the fling share of 0.6 gives 0.0048.
  expect(camera.spin.x).toBeCloseTo(0.0048 * movedPx, 5);
});

test('a pinch zooms up to the limit, and the remaining finger does not turn the sky', () => {
  const camera = createCamera();
  const gestures = createSkyGestures(camera, () => true);
  gestures.down(touch(1, 0));
  gestures.down(touch(2, 50));
  gestures.move(touch(2, 150));
  // The spread grows from 50 to 150 px, so the zoom rises by 100 * 0.008 from 1.5.
  expect(camera.zoom).toBeCloseTo(2.3);

  gestures.move(touch(2, 900));
  gestures.up(touch(2, 900));
  gestures.move(touch(1, 80));
  gestures.up(touch(1, 80));
  // Another 750 px would add 6, but the zoom stops at 3.3. Equal angles and spin show that the
  // last finger neither turned nor flung the sky.
  expect(camera).toEqual({ ...createCamera(), zoom: 3.3 });
});

test('the wheel zooms in small steps', () => {
  expect([0, 120, -900].map((deltaY) => wheelZoomStep(deltaY).toFixed(2))).toEqual(['0.02', '-0.10', '0.10']);
});

test('a tapped star lights its neighbour, and both go dark again', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { nodes } = createSky();
  const [tapped, neighbor] = [nodes[5]!, nodes[2]!];
  // Follows the order of the nodes, so the neighbour at 2 comes before the tapped star at 5.
  const lit = () => nodes.filter(({ litAs }) => litAs);
  selectConceptNode({ nodes, links: [{ ends: [neighbor, tapped], glow: 0 }] }, tapped, (ms, action) =>
    setTimeout(action, ms),
  );

  // The only link lights after less than 140 ms.
  vi.advanceTimersByTime(140);
  expect(lit()).toEqual([neighbor, tapped]);
  // Now at 3000 ms, when the tapped star goes dark. The neighbour did so by 140 + 2600 = 2740 ms
  // at the latest.
  vi.advanceTimersByTime(2860);
  expect(lit()).toEqual([]);
});
