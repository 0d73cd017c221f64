import { randomBetween } from '@/lib/numbers';

export interface Star {
  x: number;
  y: number;
  radius: number;
  opacity: number;
  speed: number;
  phase: number;
}

type Range = readonly [least: number, most: number];

interface StarKind {
  count: number;
  radius: Range;
  opacity: Range;
  speed: Range;
}

const SMALL: StarKind = { count: 260, radius: [0.1, 1], opacity: [0.05, 0.5], speed: [0.003, 0.019] };
const LARGE: StarKind = { count: 18, radius: [1.2, 3.2], opacity: [0.08, 0.33], speed: [0.002, 0.01] };

/** The small stars and, drawn over them, a few large ones. */
export function scatterStars(width: number, height: number): Star[] {
  return [SMALL, LARGE].flatMap((kind) =>
    Array.from({ length: kind.count }, () => ({
      x: randomBetween(0, width),
      y: randomBetween(0, height),
      radius: randomBetween(...kind.radius),
      opacity: randomBetween(...kind.opacity),
      speed: randomBetween(...kind.speed),
      phase: randomBetween(0, 2 * Math.PI),
    })),
  );
}

/** How bright the star is at a time; below 0 it is out. */
export const twinkle = ({ opacity, speed, phase }: Star, time: number): number =>
  opacity * (0.45 + 0.55 * Math.sin(time * speed * 6 + phase));

const PARTICLE_EVERY_MS = 500;
const PARTICLE_LIFE_MS = 8000;

function addParticle(): void {
  const size = randomBetween(0.5, 3);
  const particle = document.createElement('div');
  particle.className = 'fp';
  particle.style.cssText = [
    `width:${size}px`,
    `height:${size}px`,
    `left:${randomBetween(0, 100)}%`,
    `bottom:${randomBetween(8, 33)}%`,
    `background:rgba(77,184,255,${randomBetween(0.05, 0.35)})`,
    `--d:${randomBetween(3, 7)}s`,
    `--mo:${randomBetween(0.05, 0.3)}`,
    `--dx:${randomBetween(-17.5, 17.5)}px`,
    `animation-delay:${randomBetween(0, 4)}s`,
  ].join(';');
  document.body.append(particle);
  setTimeout(() => particle.remove(), PARTICLE_LIFE_MS);
}

/** Lets dots of light rise from the lower part of the screen; returns a cleanup function. */
export function startParticles(): () => void {
  const timer = setInterval(addParticle, PARTICLE_EVERY_MS);
  return () => clearInterval(timer);
}
