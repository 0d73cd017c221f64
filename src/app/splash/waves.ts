export interface SplashWave {
  /** Amplitude and distance from the centre, as fractions of the window's height. */
  amp: number;
  yOff: number;
  /** Cycles across the window. */
  freq: number;
  /** Radians per second; negative for a wave that moves the other way. */
  speed: number;
  r: number;
  g: number;
  b: number;
  alpha: number;
  mainWidth: number;
  glowWidth: number;
  haloWidth?: number;
  glowRgb: string;
}

const wave = (
  [amp, freq, speed, yOff]: [number, number, number, number],
  [r, g, b, alpha]: [number, number, number, number],
  [mainWidth, glowWidth, haloWidth]: [number, number, number?],
  glowRgb: string,
): SplashWave => ({ amp, freq, speed, yOff, r, g, b, alpha, mainWidth, glowWidth, haloWidth, glowRgb });

export const splashWaveConfig = {
  /** From the centre to the edge. */
  bgColors: ['#0a0a0c', '#060608', '#000000'],
  /** Drawn in this order, the first one at the bottom. */
  waves: [
    wave([0.1, 1.2, 0.8, 0], [240, 238, 235, 0.5], [1.18, 2.82, 5.4], '218,170,50'),
    wave([0.07, 1.8, -0.6, -0.02], [220, 225, 235, 0.26], [0.92, 2.18], '70,140,200'),
    wave([0.05, 2.5, -1, 0.02], [200, 220, 255, 0.41], [1.03, 2.46], '30,140,255'),
    wave([0.08, 1.5, 0.5, 0.04], [210, 215, 220, 0.12], [0.82, 1.92], '50,200,140'),
    wave([0.06, 2, 0.9, -0.06], [238, 235, 240, 0.38], [1.12, 2.64, 5.1], '190,60,200'),
  ],
  particleRgb: '235,232,225',
  starRgb: '220,218,225',
  resonanceInner: '240,235,220',
  resonanceOuter: '160,140,190',
} as const;

const SETTLED_AFTER_MS = 4500;

/** Rises from 0 to 1 while the waves reach their final height. */
export const splashProgress = (elapsedMs: number): number => Math.min(elapsedMs / SETTLED_AFTER_MS, 1);

/** The waves grow to their full height in the first third, and shrink to 60 % of it in the last. */
export function waveHeight(amp: number, windowHeight: number, progress: number): number {
  const growth = Math.min(1, 3 * progress);
  const settle = progress > 0.7 ? (progress - 0.7) / 0.3 : 0;
  return amp * windowHeight * growth * (1 - 0.4 * settle);
}

/** Distance from the centre line at `u`, from 0 at the left edge to 1 at the right one. */
export function waveOffset(
  { freq, speed, yOff }: SplashWave,
  u: number,
  seconds: number,
  height: number,
  windowHeight: number,
): number {
  const taper = 1 - (2 * Math.abs(u - 0.5)) ** 2;
  return yOff * windowHeight + Math.sin(2 * Math.PI * freq * u + speed * seconds) * height * taper;
}
