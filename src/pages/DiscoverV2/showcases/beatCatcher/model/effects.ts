/*
 * Works out the stage geometry for one canvas size and keeps the decorations that need memory
 * between frames: the sparks and the bob's trail. stepEffects compares the times stored in the
 * game with the time of its own previous call and throws sparks for whatever happened in between.
 * It has to run once per frame with a rising `now` from the game's clock, because sparks move by
 * frames and not by elapsed time.
 */
import { type Point, polar } from '@/lib/gestures/geometry';
import { randomAngle, randomBetween } from '@/lib/numbers';
import { appendBounded, burnSparks, type Spark, times } from '../../model/motion';
import { type CaughtNote, type Game, PHRASE_LENGTH, pendulumAngle, swingDirection } from './game';

export const TRAIL_MS = 520;
const IGNITION_STEP_MS = 150;
const MAX_SPARKS = 200;
const MAX_TRAIL_DOTS = 60;

/**
 * Dividing by PHRASE_LENGTH - 1 puts the first slot at 12% and the last at 88% of the width,
 * inside the rail's ends at 8% and 92%.
 */
export function layOutStage({ width, height }: { width: number; height: number }) {
  const pivot = { x: width / 2, y: 0.1 * height };
  const railY = 0.88 * height;
  return {
    pivot,
    // Canvas y grows downward, so π/2 points straight down: angle 0 hangs below the pivot, and
    // positive angles swing right.
    bobAt: (angle: number): Point => polar(Math.PI / 2 - angle, 0.46 * height, pivot),
    rail: [0.08, 0.92].map((share) => ({ x: share * width, y: railY })),
    slots: times(PHRASE_LENGTH, (slot) => ({
      x: (0.12 + (0.76 * slot) / (PHRASE_LENGTH - 1)) * width,
      y: railY,
    })),
  };
}

export type Stage = ReturnType<typeof layOutStage>;

type TonedSpark = Spark & { tone: 'cool' | 'glow' };

export const createEffects = () => ({
  sparks: [] as TonedSpark[],
  trail: [] as (Point & { bornAt: number; isTurningPoint: boolean })[],
  /** 0 until the pendulum has been seen to swing. */
  direction: 0,
  steppedAt: 0,
});

export type Effects = ReturnType<typeof createEffects>;

/** When the celebration reaches a slot of the rail. */
export const ignitionTime = (game: Game, slot: number): number => game.celebratedAt + slot * IGNITION_STEP_MS;

function hitSparks(bob: Point, { kind }: CaughtNote): TonedSpark[] {
  // A perfect note throws 26 sparks. A good one gets 10 + 8.8, which `times` rounds down to 18.
  const force = kind === 'perfect' ? 1 : 0.55;
  return times(10 + 16 * force, () => ({
    ...bob,
    velocity: polar(randomAngle(), randomBetween(0.7, 0.7 + 2.6 * force)),
    life: 1,
    decay: randomBetween(0.018, 0.048),
    size: randomBetween(0.6, 2.1),
    tone: Math.random() < 0.45 ? 'cool' : 'glow',
  }));
}

const ignitionSparks = (slot: Point): TonedSpark[] =>
  times(14, () => ({
    ...slot,
    velocity: polar(randomAngle(), randomBetween(0.8, 4), { x: 0, y: -0.6 }),
    life: 1,
    decay: randomBetween(0.009, 0.023),
    size: randomBetween(0.9, 2.9),
    tone: 'glow',
  }));

/**
 * Advances by one frame: adds sparks for what has happened since the last one, and extends the bob's trail.
 */
export function stepEffects(effects: Effects, game: Game, stage: Stage, now: number): void {
  // Open at the start and closed at the end, so successive frames neither miss an event nor count
  // it twice. Times of -Infinity never match.
  const isNew = (time: number) => time > effects.steppedAt && time <= now;
  const thrown = [
    ...game.notes.flatMap((note) => (isNew(note.caughtAt) ? hitSparks(stage.bobAt(note.angle), note) : [])),
    ...stage.slots.flatMap((slot, index) => (isNew(ignitionTime(game, index)) ? ignitionSparks(slot) : [])),
  ];
  effects.sparks = burnSparks(appendBounded(effects.sparks, thrown, MAX_SPARKS), {
    friction: 0.93,
    gravity: 0.05,
  });

  const direction = swingDirection(game, now);
  // A turning point is the first frame after the swing has reversed. The initial direction 0
  // matches neither 1 nor -1, so the first frame doesn't count as one.
  const dot = {
    ...stage.bobAt(pendulumAngle(game, now)),
    bornAt: now,
    isTurningPoint: direction === -effects.direction,
  };
  // At 60 Hz about 31 dots are young enough; at 120 Hz it would be 62, and the limit of 60 takes
  // effect.
  const fresh = effects.trail.filter(({ bornAt }) => now - bornAt < TRAIL_MS);
  effects.trail = appendBounded(fresh, [dot], MAX_TRAIL_DOTS);
  effects.direction = direction;
  effects.steppedAt = now;
}
