/*
 * Holds the view of the sky and turns points in the unit sphere into canvas positions. Gestures,
 * wheel and buttons change the camera object in place, and `coast` moves it on once per frame.
 * Drawing and hit testing share one projection, so a star can be hit where it is seen.
 */
import { distance, type Point } from '@/lib/gestures/geometry';
import { clamp } from '@/lib/numbers';
import { type ConceptNode, TIERS } from './sky';

const MIN_ZOOM = 0.4;
const MAX_ZOOM = 3.3;
/**
 * Applied per frame: after 60 frames about 40% of a fling is left.
 */
const SPIN_FRICTION = 0.985;
const RESTING_BELOW = 0.001;
const RESTING_SPIN = { x: 0.0004, y: 0.00015 };

/** Angles are in radians; `spin` is the change of yaw (x) and pitch (y) per frame. */
export const createCamera = () => ({
  pitch: 0.3,
  yaw: 0.2,
  spin: { x: 0.0008, y: 0.0004 },
  zoom: 1.5,
  width: 0,
  height: 0,
});

export type Camera = ReturnType<typeof createCamera>;

export interface Projection extends Point {
  scale: number;
  /** From -1 to 1. */
  depth: number;
}

export function zoomBy(camera: Camera, step: number): void {
  camera.zoom = clamp(camera.zoom + step, MIN_ZOOM, MAX_ZOOM);
}

/**
 * The sign is reversed: scrolling down zooms out. The size grows up to a delta of 120 and then
 * stays: 30 gives -0.04, while 120 or more gives -0.10.
 */
export const wheelZoomStep = (deltaY: number): number =>
  (deltaY > 0 ? -1 : 1) * (Math.min(Math.abs(deltaY) / 120, 1) * 0.08 + 0.02);

/**
 * The angles may grow without limit, since they are used only in sines and cosines.
 */
export function turnBy(camera: Camera, { x, y }: Point): void {
  camera.yaw += x;
  camera.pitch += y;
}

/** One frame of free turning: a fling dies away, and a slow spin always remains. */
export function coast(camera: Camera): void {
  const { spin } = camera;
  turnBy(camera, spin);
  spin.x *= SPIN_FRICTION;
  spin.y *= SPIN_FRICTION;
  // Both axes must have slowed down. A fling of 0.0528 radians per frame gets there after about
  // 263 frames.
  if (Math.abs(spin.x) < RESTING_BELOW && Math.abs(spin.y) < RESTING_BELOW) turnBy(camera, RESTING_SPIN);
}

export function projectConceptNode({ ux, uy, uz }: ConceptNode, camera: Camera): Projection {
  const { pitch, yaw, zoom, width, height } = camera;
  // Pitch is applied first, and yaw then uses the turned z. Swapping the two would change what a
  // sideways drag does.
  const y = uy * Math.cos(pitch) - uz * Math.sin(pitch);
  const z = uy * Math.sin(pitch) + uz * Math.cos(pitch);
  const x = ux * Math.cos(yaw) + z * Math.sin(yaw);
  const depth = -ux * Math.sin(yaw) + z * Math.cos(yaw);
  // Depth is at least -1, so the divisor is at least 3.7. At zoom 1.5 and depth 0 the scale is 4.8
  // / 4.7, about 1.02.
  const scale = (zoom * 3.2) / (3.2 + depth + 1.5);
  const radius = Math.min(width, height) * 0.38 * scale;
  return { x: width / 2 + x * radius, y: height / 2 + y * radius, scale, depth };
}

/** The nearest of the stars within a fingertip of the point. */
export function findConceptNodeAt(
  nodes: ConceptNode[],
  camera: Camera,
  point: Point,
): ConceptNode | undefined {
  const hits = nodes.flatMap((node) => {
    const projection = projectConceptNode(node, camera);
    const gap = distance(projection, point);
    // The reach grows with the star's size and scale: at scale 1 it is 45 px for tier 4 and 23.2
    // px for tier 1.
    return gap < (2 * TIERS[node.tier].radiusPx + 20) * projection.scale ? [{ node, gap }] : [];
  });
  // Without a hit the list is empty and the result is undefined.
  return hits.sort((a, b) => a.gap - b.gap)[0]?.node;
}
