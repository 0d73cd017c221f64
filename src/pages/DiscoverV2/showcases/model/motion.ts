import type { Point } from '@/lib/gestures/geometry';

/** Rates "per frame" assume a 60 Hz display. */
export const FRAME_MS = 1000 / 60;

/** Its velocity is in pixels per frame. */
interface Particle extends Point {
  velocity: Point;
}

/** Lasts for `maxLife` frames. */
export interface AgingParticle extends Particle {
  life: number;
  maxLife: number;
}

/** Its `life` runs from 1 down to 0, by `decay` per frame. */
export interface Spark extends Particle {
  life: number;
  decay: number;
  size: number;
}

interface Forces {
  /** The share of the velocity that is left after a frame. */
  friction: number;
  gravity?: number;
}

function moveParticle(particle: Particle, { friction, gravity = 0 }: Forces, frames = 1): void {
  const { velocity } = particle;
  particle.x += velocity.x * frames;
  particle.y += velocity.y * frames;
  velocity.x *= friction ** frames;
  velocity.y = velocity.y * friction ** frames + gravity * frames;
}

/** Advances the particles and returns the surviving ones. */
export function ageParticles<Item extends AgingParticle>(particles: Item[], forces: Forces, frames = 1) {
  for (const particle of particles) {
    moveParticle(particle, forces, frames);
    particle.life += frames;
  }
  return particles.filter(({ life, maxLife }) => life < maxLife);
}

/** Advances the sparks by one frame and returns those that still glow. */
export function burnSparks<Item extends Spark>(sparks: Item[], forces: Forces): Item[] {
  for (const spark of sparks) {
    moveParticle(spark, forces);
    spark.life -= spark.decay;
  }
  return sparks.filter(({ life }) => life > 0);
}

/** Drops the oldest items beyond the limit. */
export const appendBounded = <Item>(items: Item[], added: Item[], limit: number): Item[] =>
  [...items, ...added].slice(-limit);

export const times = <Item>(count: number, create: (index: number) => Item): Item[] =>
  Array.from({ length: Math.floor(count) }, (_, index) => create(index));
