import { isEnglish } from '@/texts/languages';

export const RADIUS_PX = 110;
const MIN_SPIN_RAD = 0.0012;
const INERTIA = 0.92;

export interface Point3 {
  x: number;
  y: number;
  z: number;
}

/** Angles in radians, velocities in radians per frame; x tilts, y spins. */
export interface SphereMotion {
  rx: number;
  ry: number;
  vx: number;
  vy: number;
  isHeld: boolean;
}

export const initialMotion = (): SphereMotion => ({ rx: 0, ry: 0, vx: 0, vy: MIN_SPIN_RAD, isHeld: false });

/** Evenly spread; y points down and z at the viewer. */
export const fibonacciSpherePoints = (count: number): Point3[] =>
  Array.from({ length: count }, (_, index) => {
    const polar = Math.acos(1 - (2 * (index + 0.5)) / count);
    const azimuth = Math.PI * (1 + Math.sqrt(5)) * index;
    const ring = RADIUS_PX * Math.sin(polar);
    return { x: ring * Math.cos(azimuth), y: ring * Math.sin(azimuth), z: RADIUS_PX * Math.cos(polar) };
  });

/** Advances by one frame. When the user lets go, the tilt fades out but the spin never stops. */
export function advance(motion: SphereMotion): void {
  if (!motion.isHeld) {
    motion.vx *= INERTIA;
    motion.vy *= INERTIA;
    if (Math.abs(motion.vy) < MIN_SPIN_RAD) motion.vy = motion.vy < 0 ? -MIN_SPIN_RAD : MIN_SPIN_RAD;
  }
  motion.rx += motion.vx;
  motion.ry += motion.vy;
}

/** `depth` runs from 0 at the back to 1 at the front. */
export function project(point: Point3, { rx, ry }: SphereMotion) {
  const x = point.x * Math.cos(ry) + point.z * Math.sin(ry);
  const spunZ = -point.x * Math.sin(ry) + point.z * Math.cos(ry);
  const y = point.y * Math.cos(rx) - spunZ * Math.sin(rx);
  const z = point.y * Math.sin(rx) + spunZ * Math.cos(rx);
  const depth = (z + RADIUS_PX) / (2 * RADIUS_PX);
  return { x, y, z, depth, scale: 0.7 + 0.3 * depth, opacity: 0.4 + 0.6 * depth };
}

/** English questions are long, and a tag has one line. */
export function tagFontSizePx(text: string, language: string): number {
  if (!isEnglish(language)) return 11;
  if (text.length > 68) return 7;
  return text.length > 56 ? 8 : 9;
}
