import type { StarKind } from '@/lib/canvas/starfield';
import { randomBetween } from '@/lib/numbers';

const SMALL: StarKind = { count: 260, radius: [0.1, 1], opacity: [0.05, 0.5], speed: [0.003, 0.019] };
const LARGE: StarKind = { count: 18, radius: [1.2, 3.2], opacity: [0.08, 0.33], speed: [0.002, 0.01] };

/** The small stars, and a few large ones that are drawn over them. */
export const STAR_KINDS = [SMALL, LARGE];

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

/** Shows particles of light that rise from the lower part of the screen; returns a cleanup function. */
export function startParticles(): () => void {
  const timer = setInterval(addParticle, PARTICLE_EVERY_MS);
  return () => clearInterval(timer);
}
