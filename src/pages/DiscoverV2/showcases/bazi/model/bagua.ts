/*
 * Holds the state of the bagua and moves it on by the time passed. A press sets `liftCenter` and
 * `isCharging` from outside, and `stepLifted` then builds up the charge. `releaseBagua` turns
 * enough of it into flying pieces; later steps drain the rest, bring the figure home and clear
 * `liftCenter`. `turnBagua` runs apart from this, lifted or not. Times are converted to frames, so
 * the pace doesn't depend on the display's frame rate.
 */
import { type Point, polar } from '@/lib/gestures/geometry';
import { randomBetween } from '@/lib/numbers';
import { type AgingParticle, ageParticles, FRAME_MS, times } from '../../model/motion';

/** 1 is a solid line and 0 a broken one; the outermost comes first. */
export const TRIGRAMS = ['111', '110', '101', '100', '011', '010', '001', '000'];

const TURN = 2 * Math.PI;
/**
 * A full charge takes 47 frames, and draining it takes 34. The charge passes the explosive limit
 * in the sixth frame, at 0.129.
 */
const CHARGE_PER_FRAME = 0.0215;
const DRAIN_PER_FRAME = 0.03;
const EXPLOSIVE_CHARGE = 0.12;
const HIDDEN_AFTER_EXPLOSION_MS = 280;
/**
 * The way home shrinks by a factor and would never reach exactly 0, so anything closer than this
 * counts as arrived.
 */
const SETTLED_PX = 0.5;

/** The Park-Miller minimal standard generator. */
function seededRandom(seed: number): () => number {
  const modulus = 2147483647;
  let state = seed;
  return () => {
    // The product stays far below 2 ** 53, so it is exact. The seed must not be 0, or the state
    // would remain 0.
    state = (state * 16807) % modulus;
    return (state - 1) / (modulus - 1);
  };
}

/**
 * The fixed seed gives the same motes every time. The values are drawn in the order of the
 * properties, so moving one changes the whole pattern.
 */
function createMotes() {
  const random = seededRandom(42);
  return times(60, () => ({
    angle: TURN * random(),
    radius: 70 + 40 * random(),
    speed: (0.005 * random() + 0.002) * (random() < 0.5 ? 1 : -1),
    size: 1.2 * random() + 0.3,
    isWarm: random() < 0.3,
    offsetY: (random() - 0.5) * 8,
  }));
}

export type Piece = AgingParticle & {
  /** The change of its direction per frame, in radians. */
  angularDrift: number;
} & (
    | { kind: 'trigram'; lines: string; rotation: number; spin: number }
    | { kind: 'particle'; size: number; isWarm: boolean }
    | { kind: 'shock' }
  );

export const createBagua = () => ({
  baguaTime: 0,
  motes: createMotes(),
  charge: 0,
  isCharging: false,
  /** Where it was lifted from, in viewport coordinates; null while it lies in its card. */
  liftCenter: null as Point | null,
  dragOffset: { x: 0, y: 0 },
  hiddenMs: 0,
  pieces: [] as Piece[],
});

/**
 * Derived from the factory, so a new field is added there alone. The casts in it keep null and the
 * empty array from narrowing the types.
 */
export type Bagua = ReturnType<typeof createBagua>;

/**
 * Spaces the trigrams evenly: at time 0, index 2 of 8 is a quarter turn.
 */
export const trigramAngle = (bagua: Bagua, index: number): number =>
  (TURN * index) / TRIGRAMS.length + 0.15 * bagua.baguaTime;

/** Null while it isn't lifted. */
export const placeOf = ({ liftCenter, dragOffset }: Bagua): Point | null =>
  liftCenter && { x: liftCenter.x + dragOffset.x, y: liftCenter.y + dragOffset.y };

function explode(bagua: Bagua, place: Point): Piece[] {
  // Just above the limit this is about 10.8, and at full charge 24.
  const speed = 9 + 15 * bagua.charge;
  // Adds two velocities, one away from the centre and one at a right angle to it, so the pieces
  // swirl out instead of flying straight.
  const launch = (angle: number, outward: number, sideways: number) => ({
    ...place,
    velocity: polar(angle + Math.PI / 2, sideways * speed, polar(angle, outward * speed)),
    life: 0,
  });

  return [
    ...TRIGRAMS.map<Piece>((lines, index) => ({
      ...launch(trigramAngle(bagua, index), randomBetween(0.9, 1.2), 0.85),
      kind: 'trigram',
      lines,
      rotation: trigramAngle(bagua, index) + Math.PI / 2,
      spin: randomBetween(-0.03, 0.03),
      angularDrift: 0.04,
      maxLife: randomBetween(190, 230),
    })),
    ...times<Piece>(140, (index) => ({
      ...launch(
        (TURN * index) / 140 + randomBetween(-0.3, 0.3),
        randomBetween(0.35, 1.55),
        0.55 * randomBetween(0.6, 1.4),
      ),
      kind: 'particle',
      size: randomBetween(1, 3),
      isWarm: Math.random() < 0.4,
      angularDrift: randomBetween(0.028, 0.048),
      maxLife: randomBetween(140, 210),
    })),
    ...times<Piece>(28, (index) => ({
      ...launch((TURN * index) / 28, 1.2, 0.7),
      kind: 'shock',
      angularDrift: 0.055,
      maxLife: 118,
    })),
  ];
}

/** True when the charge was enough for an explosion. */
export function releaseBagua(bagua: Bagua): boolean {
  const place = placeOf(bagua);
  bagua.isCharging = false;
  // A charge of exactly the limit isn't enough. In either case the charge is left for `stepLifted`
  // to drain.
  if (!place || bagua.charge <= EXPLOSIVE_CHARGE) return false;
  bagua.pieces.push(...explode(bagua, place));
  bagua.hiddenMs = HIDDEN_AFTER_EXPLOSION_MS;
  return true;
}

export function turnBagua(bagua: Bagua, deltaMs: number): void {
  const frames = deltaMs / FRAME_MS;
  bagua.baguaTime += 0.01 * frames;
  for (const mote of bagua.motes) mote.angle += mote.speed * frames;
}

function stepPieces(pieces: Piece[], frames: number): Piece[] {
  for (const piece of pieces) {
    const { x, y } = piece.velocity;
    // Turns the direction and keeps the speed, which bends the path into a curve. Friction and
    // gravity follow in `ageParticles`.
    piece.velocity = polar(Math.atan2(y, x) + piece.angularDrift * frames, Math.hypot(x, y));
    if (piece.kind === 'trigram') piece.rotation += piece.spin * frames;
  }
  return ageParticles(pieces, { friction: 0.965, gravity: 0.045 }, frames);
}

/** Advances everything above the card. Returns false once nothing is left there. */
export function stepLifted(bagua: Bagua, deltaMs: number): boolean {
  const frames = deltaMs / FRAME_MS;
  bagua.hiddenMs = Math.max(0, bagua.hiddenMs - deltaMs);
  bagua.pieces = stepPieces(bagua.pieces, frames);

  if (bagua.isCharging) {
    // While charging, the offset is left alone, because the drag sets it.
    bagua.charge = Math.min(1, bagua.charge + CHARGE_PER_FRAME * frames);
    return true;
  }
  const { dragOffset } = bagua;
  bagua.charge = Math.max(0, bagua.charge - DRAIN_PER_FRAME * frames);
  // The power makes the glide independent of the frame length: two half frames shrink the offset
  // as much as one whole frame. From 100 px it takes 33 frames to get below 0.5.
  dragOffset.x *= 0.85 ** frames;
  dragOffset.y *= 0.85 ** frames;
  const isHome = Math.abs(dragOffset.x) < SETTLED_PX && Math.abs(dragOffset.y) < SETTLED_PX;
  // All three must be over before the card shows the figure again. The charge can be compared with
  // 0 because it is clamped there.
  if (isHome && bagua.charge === 0 && bagua.hiddenMs === 0) bagua.liftCenter = null;
  // Pieces may fly on after the figure is home, and they still need the overlay.
  return bagua.liftCenter !== null || bagua.pieces.length > 0;
}
