/*
 * Models the note as two damped springs, a charge and a list of flying pieces, with time counted
 * in frames. `stepNote` advances all of them in place, and `releaseNote` turns the charge into a
 * burst and a kick to both springs. The springs then swing back to rest while the pieces age,
 * until `hasSettled` tells the caller to stop stepping.
 */
import { type Point, polar } from '@/lib/gestures/geometry';
import { randomAngle, randomBetween, randomItem } from '@/lib/numbers';
import { type AgingParticle, ageParticles, appendBounded, times } from '../../model/motion';

/**
 * A full charge takes 77 frames.
 */
const CHARGE_PER_FRAME = 0.013;
/**
 * Gives a quick tap a visible burst although its charge is close to 0.
 */
const MIN_STRENGTH = 0.18;
/**
 * A full burst makes 27 + 16 = 43 pieces, so it fits within the limit.
 */
const MAX_PIECES = 46;
const GLYPHS = ['♪', '♫', '♬', '♩', '♭', '♯'];
const TONES = ['warm', 'glow', 'cool'] as const;
/**
 * `damping` is the share of velocity kept per frame. A held note is stiffer and loses speed
 * faster, so it follows the charge closely; a free one swings for longer.
 */
const HELD = { stiffness: 0.22, damping: 0.72 };
const FREE = { stiffness: 0.18, damping: 0.78 };

export type Tone = (typeof TONES)[number];

interface Spring {
  value: number;
  velocity: number;
}

export interface BurstPiece extends AgingParticle {
  /** Absent for a sparkle. */
  glyph?: string;
  tone: Tone;
  sizePx: number;
  scale: number;
  /** In degrees, and degrees per frame. */
  rotation: number;
  spin: number;
}

export interface Note {
  isCharging: boolean;
  /**
   * From 0 to 1, and back to 0 on release.
   */
  charge: number;
  scaleY: Spring;
  /**
   * Positive while the held note sinks; the leap on release is negative.
   */
  offsetPx: Spring;
  pieces: BurstPiece[];
}

/**
 * A function, not a shared constant, because notes are changed in place.
 */
export const restingNote = (): Note => ({
  isCharging: false,
  charge: 0,
  scaleY: { value: 1, velocity: 0 },
  offsetPx: { value: 0, velocity: 0 },
  pieces: [],
});

function stepSpring(spring: Spring, target: number, { stiffness, damping }: typeof HELD, frames: number) {
  // The velocity is updated first and the new one moves the value. With `HELD`, a spring at 0 with
  // target 4 gets the velocity 4 × 0.22 × 0.72 = 0.63 after one frame and moves by as much. The
  // power scales the damping to steps of other lengths.
  spring.velocity = (spring.velocity + (target - spring.value) * stiffness * frames) * damping ** frames;
  spring.value += spring.velocity * frames;
}

export function stepNote(note: Note, frames: number): void {
  const { isCharging } = note;
  // Runs before the springs, so that their targets use this step's charge.
  if (isCharging) note.charge = Math.min(1, note.charge + CHARGE_PER_FRAME * frames);
  const tuning = isCharging ? HELD : FREE;
  stepSpring(note.scaleY, 1 - 0.32 * note.charge, tuning, frames);
  // A press pulls the note down by 4 px at once, and by up to 20 px at full charge.
  stepSpring(note.offsetPx, isCharging ? 4 + 16 * note.charge : 0, tuning, frames);
  for (const piece of note.pieces) piece.rotation += piece.spin * frames;
  note.pieces = ageParticles(note.pieces, { friction: 0.985, gravity: 0.06 }, frames);
}

/**
 * The velocity counts too, because a swinging spring passes through its rest value at speed.
 */
const restsAt = ({ value, velocity }: Spring, rest: number, margin: number) =>
  Math.abs(value - rest) < margin && Math.abs(velocity) < margin;

export const hasSettled = ({ isCharging, scaleY, offsetPx, pieces }: Note): boolean =>
  !isCharging && pieces.length === 0 && restsAt(scaleY, 1, 0.005) && restsAt(offsetPx, 0, 0.3);

function createGlyph(center: Point, strength: number): BurstPiece {
  // Canvas y grows downwards, so negative angles point up. At least 55% of the glyphs therefore
  // start on an upward heading, and the rest go in a random direction.
  const heading = Math.random() < 0.55 ? Math.PI * randomBetween(-0.95, -0.05) : randomAngle();
  const lift = { x: 0, y: -randomBetween(0.5, 1) };
  return {
    ...center,
    glyph: randomItem(GLYPHS),
    tone: randomItem(TONES),
    velocity: polar(heading, randomBetween(2.2, 5.7 + 6 * strength), lift),
    sizePx: randomBetween(16, 30 + 12 * strength),
    scale: randomBetween(0.6, 1.4),
    rotation: randomBetween(-30, 30),
    spin: randomBetween(-3, 3),
    life: 0,
    maxLife: randomBetween(130, 180) + 30 * strength,
  };
}

const createSparkle = (center: Point, strength: number): BurstPiece => ({
  ...center,
  tone: randomItem(TONES),
  velocity: polar(randomAngle(), randomBetween(1.4, 4.4 + 5 * strength), { x: 0, y: -1 }),
  sizePx: randomBetween(2, 6),
  scale: randomBetween(0.3, 1),
  rotation: 0,
  spin: 0,
  life: 0,
  maxLife: randomBetween(100, 135) + 20 * strength,
});

/** Lets the note leap and burst at `center`. Returns the strength, from 0 to 1. */
export function releaseNote(note: Note, center: Point): number {
  // Must be read before the charge is reset below.
  const strength = Math.max(MIN_STRENGTH, note.charge);
  const burst = [
    ...times(10 + 17 * strength, () => createGlyph(center, strength)),
    ...times(4 + 12 * strength, () => createSparkle(center, strength)),
  ];
  note.pieces = appendBounded(note.pieces, burst, MAX_PIECES);
  // Replaces the velocity but leaves the offset, so the leap starts from where the hold had pulled
  // the note. It is about 12 px a frame at the least strength and 30 at full.
  note.offsetPx.velocity = -(8 + 22 * strength);
  note.scaleY.velocity = 0.18 + 0.35 * strength;
  note.isCharging = false;
  note.charge = 0;
  return strength;
}
