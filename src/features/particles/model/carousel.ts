import { sineHash } from '@/lib/numbers';

export interface Position {
  x: number;
  y: number;
  z: number;
}

/** The position of the current image. The others are on rings around it. */
export const CENTER: Readonly<Position> = { x: 0, y: 0, z: 5 };

const COLUMNS = 3;
const ROW_ELEVATIONS_RAD = [0, 0.55, -0.55];
const SLOTS_PER_RING = COLUMNS * ROW_ELEVATIONS_RAD.length;
const FIRST_RING_RADIUS = 14;
const RING_SPACING = 7;
/** Measured from the direction away from the camera, so that no image is directly behind the current one. */
const ARC_START_DEG = 60;
const COLUMN_STEP_DEG = (180 - ARC_START_DEG) / 3.5;
const ROW_SHIFT_COLUMNS = 0.33;
const ELEVATION_JITTER_RAD = 0.15;
const MIN_DENSITY_SHARE = 0.15;
const MIN_SCALE = 0.45;

/** The distance of an image from the current one, by the shorter way around. */
export function wrappedOffset(index: number, currentIndex: number, count: number): number {
  const offset = index - currentIndex;
  if (count <= 1 || Math.abs(offset) <= count / 2) return offset;
  return offset - Math.sign(offset) * count;
}

/** Later images are on the right, and earlier ones mirrored on the left. */
export function carouselSlot(offset: number): Position {
  if (offset === 0) return CENTER;
  const steps = Math.abs(offset);
  const ring = Math.floor((steps - 1) / SLOTS_PER_RING);
  const place = (steps - 1) % SLOTS_PER_RING;
  const row = Math.floor(place / COLUMNS);
  const radius = FIRST_RING_RADIUS + RING_SPACING * ring;
  const degrees = ARC_START_DEG + COLUMN_STEP_DEG * ((place % COLUMNS) + 0.5 + ROW_SHIFT_COLUMNS * row);
  const angle = (Math.sign(offset) * degrees * Math.PI) / 180;
  const jitter = sineHash(73.156 * steps + 37.912 * ring + (offset < 0 ? 127.3 : 0)) - 0.5;
  const elevation = ROW_ELEVATIONS_RAD[row]! + jitter * ELEVATION_JITTER_RAD;
  return {
    x: Math.sin(angle) * Math.cos(elevation) * radius,
    y: Math.sin(elevation) * radius,
    z: CENTER.z - Math.cos(angle) * Math.cos(elevation) * radius,
  };
}

/** The density of an image other than the current one, which decreases with its distance from the camera. */
export function thinnedDensity(
  density: number,
  slot: Position,
  cameraDistance: number,
  falloff: number,
): number {
  const distance = Math.hypot(slot.x, cameraDistance - slot.z);
  const share = Math.max(MIN_DENSITY_SHARE, 1 - (distance * falloff) / 1000);
  return Math.max(1, Math.round(density * share));
}

export const slotScale = ({ x, y, z }: Position): number =>
  Math.max(MIN_SCALE, 0.9 - 0.018 * Math.hypot(x, y, z - CENTER.z));

/** The rotation towards the ring's centre, in radians. The pitch is only partly applied. */
export function facingCenter({ x, y, z }: Position): { yaw: number; pitch: number } {
  const depth = z - CENTER.z;
  return { yaw: Math.atan2(-x, -depth), pitch: 0.4 * Math.atan2(-y, Math.hypot(x, depth)) };
}
