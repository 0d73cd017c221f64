import type { CSSProperties } from 'react';

const PARTICLE_COUNT = 18;
const MODULUS = 2 ** 32;

/** Uses a linear congruential generator, so that the dots have the same positions every time. */
function scatterParticles(seed: number): CSSProperties[] {
  let state = seed;
  const draw = (least: number, range: number) => {
    state = (state * 1664525 + 1013904223) % MODULUS;
    return least + (range * state) / MODULUS;
  };
  return Array.from({ length: PARTICLE_COUNT }, () => {
    const size = draw(0.8, 1.8);
    return {
      width: size,
      height: size,
      left: `${draw(3, 94)}%`,
      top: `${draw(8, 84)}%`,
      opacity: draw(0.18, 0.36),
    };
  });
}

export const TASK_ENTRY_PARTICLES = scatterParticles(1447383873);
