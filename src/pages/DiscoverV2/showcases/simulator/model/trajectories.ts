import type { Point } from '@/lib/gestures/geometry';
import { appendBounded, FRAME_MS, times } from '../../model/motion';

export const COMMIT_MS = 850;
const CHARGE_PER_FRAME = 0.022;
const MIN_CHARGE = 0.15;
const MAX_HARMONICS = 3;
const GLOW_LOSS_PER_FRAME = 0.005;
const BRANCH_COUNT = 4;
/** Over this distance a branch swings out from the finger. */
const BRANCH_EASE_PX = 38;

/** `freq` is in radians per pixel, `speed` in radians per frame. */
interface Sine {
  amp: number;
  freq: number;
  speed: number;
  phase: number;
}

type Tone = 'warm' | 'cool';

export const WAVES = [
  { amp: 36, freq: 0.04, speed: 0.025, phase: 0, color: 'c1', alpha: 0.92, width: 1.6 },
  { amp: 24, freq: 0.06, speed: -0.018, phase: 1.2, color: 'c2', alpha: 0.68, width: 1 },
  { amp: 42, freq: 0.025, speed: 0.012, phase: 2.4, color: 'c3', alpha: 0.7, width: 0.9 },
  { amp: 16, freq: 0.09, speed: 0.035, phase: 3.6, color: 'c4', alpha: 0.38, width: 0.6 },
] as const;

/** A chosen future, folded into the first wave. `ramp` and then `glow` run from 1 down to 0. */
interface Harmonic extends Sine {
  targetAmp: number;
  type: Tone;
  ramp: number;
  glow: number;
}

/** A possible future. `slot` runs from 0 at the top of the fan to 1 at its bottom. */
export interface Branch extends Sine {
  slot: number;
  seed: number;
  type: Tone;
}

export interface Fan {
  /** In viewport coordinates. */
  origin: Point;
  branches: Branch[];
  heldFrames: number;
  commit?: { branch: Branch; elapsedMs: number };
}

export interface Trajectories {
  clockSeconds: number;
  harmonics: Harmonic[];
  /** From the press to the end of its commit. */
  fan: Fan | null;
}

export const createTrajectories = (): Trajectories => ({ clockSeconds: 0, harmonics: [], fan: null });

export const isCharging = ({ fan }: Trajectories): boolean => fan !== null && !fan.commit;

export const chargeOf = ({ heldFrames }: Fan): number => Math.min(1, heldFrames * CHARGE_PER_FRAME);

const sineAt = ({ amp, freq, speed, phase }: Sine, x: number, seconds: number): number =>
  Math.sin(x * freq + 60 * seconds * speed + phase) * amp;

/** The distance from the mid-line. */
export function waveHeight(wave: Sine, harmonics: readonly Sine[], x: number, seconds: number): number {
  const swell = 0.3 * wave.amp * Math.sin(0.5 * x * wave.freq + 0.8 * seconds);
  return harmonics.reduce((sum, each) => sum + sineAt(each, x, seconds), sineAt(wave, x, seconds) + swell);
}

/** The vertical distance from the fan's origin, `run` pixels to its right. */
export function branchHeight(branch: Branch, charge: number, run: number, seconds: number): number {
  const spread = branch.slot - 0.5;
  const tilt = (0.85 * spread - 0.176) * charge;
  return tilt * run + (26 * spread + sineAt(branch, run, seconds)) * Math.min(1, run / BRANCH_EASE_PX);
}

function createBranch(index: number): Branch {
  const slot = index / (BRANCH_COUNT - 1);
  const seed = Math.random();
  return {
    slot,
    seed,
    amp: 14 + 30 * seed,
    freq: 0.025 + 0.075 * seed,
    speed: 0.012 + 0.022 * seed,
    phase: 2 * Math.PI * seed,
    type: 0.6 * slot + 0.4 * seed > 0.55 ? 'warm' : 'cool',
  };
}

export const openFan = (origin: Point): Fan => ({
  origin,
  branches: times(BRANCH_COUNT, createBranch),
  heldFrames: 0,
});

/** The inner branches are a little more likely. */
function chooseBranch(branches: Branch[]): Branch {
  const weightOf = ({ slot }: Branch) => 1 - Math.abs(slot - 0.5) * 0.5;
  let left = Math.random() * branches.reduce((sum, branch) => sum + weightOf(branch), 0);
  for (const branch of branches) {
    left -= weightOf(branch);
    if (left <= 0) return branch;
  }
  return branches.at(-1)!;
}

/** True when a future was committed. At `waveX` its ripple starts in step with the branch. */
export function releaseFan(state: Trajectories, waveX: number): boolean {
  const { fan } = state;
  if (!fan || chargeOf(fan) < MIN_CHARGE) {
    state.fan = null;
    return false;
  }
  const branch = chooseBranch(fan.branches);
  const { amp, freq, speed, type } = branch;
  const phase = branch.phase - waveX * freq;
  const harmonic = { amp: 0, targetAmp: 0.55 * amp, freq, speed, phase, type, ramp: 1, glow: 1 };
  state.harmonics = appendBounded(state.harmonics, [harmonic], MAX_HARMONICS);
  fan.commit = { branch, elapsedMs: 0 };
  return true;
}

export function stepFan(state: Trajectories, deltaMs: number): void {
  const { fan } = state;
  if (!fan) return;
  if (!fan.commit) {
    fan.heldFrames += deltaMs / FRAME_MS;
    return;
  }
  fan.commit.elapsedMs += deltaMs;
  if (fan.commit.elapsedMs >= COMMIT_MS) state.fan = null;
}

export function stepWaves(state: Trajectories, deltaMs: number): void {
  if (!isCharging(state)) state.clockSeconds += deltaMs / 1000;
  for (const harmonic of state.harmonics) {
    if (harmonic.ramp > 0) {
      harmonic.ramp = Math.max(0, harmonic.ramp - deltaMs / COMMIT_MS);
      harmonic.amp = harmonic.targetAmp * (1 - harmonic.ramp);
    } else {
      harmonic.glow = Math.max(0, harmonic.glow - (GLOW_LOSS_PER_FRAME * deltaMs) / FRAME_MS);
    }
  }
}
