import { randomBetween } from '@/lib/numbers';
import { splashWaveConfig } from './waves';

/** A particle that moves along a wave. */
export interface SplashParticle {
  wIdx: number;
  xPos: number;
  size: number;
  brightness: number;
  speed: number;
}

export interface SplashStar {
  /** From the middle of the window (0) to its edges (-1 and 1). */
  x: number;
  y: number;
  r: number;
  a: number;
}

export const makeParticles = (): SplashParticle[] =>
  Array.from({ length: 38 }, () => ({
    wIdx: Math.floor(Math.random() * splashWaveConfig.waves.length),
    xPos: Math.random(),
    size: randomBetween(0.5, 2.7),
    brightness: randomBetween(0.3, 0.8),
    speed: randomBetween(0.001, 0.003),
  }));

export const makeStars = (): SplashStar[] =>
  Array.from({ length: 110 }, () => ({
    x: randomBetween(-1, 1),
    y: randomBetween(-1, 1),
    r: randomBetween(0.2, 1),
    a: randomBetween(0.03, 0.21),
  }));
