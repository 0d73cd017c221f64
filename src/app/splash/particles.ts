import { splashWaveConfig } from './waves';

/** Rides on a wave. */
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

const between = (least: number, most: number): number => least + Math.random() * (most - least);

export const makeParticles = (): SplashParticle[] =>
  Array.from({ length: 38 }, () => ({
    wIdx: Math.floor(Math.random() * splashWaveConfig.waves.length),
    xPos: Math.random(),
    size: between(0.5, 2.7),
    brightness: between(0.3, 0.8),
    speed: between(0.001, 0.003),
  }));

export const makeStars = (): SplashStar[] =>
  Array.from({ length: 110 }, () => ({
    x: between(-1, 1),
    y: between(-1, 1),
    r: between(0.2, 1),
    a: between(0.03, 0.21),
  }));
