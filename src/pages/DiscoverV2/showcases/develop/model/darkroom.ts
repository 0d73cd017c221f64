/*
 * A small state machine for developing a photo: idle, charging, then reveal and dissolve, or
 * dissolve alone after a short hold, and back to idle. Callers start and release the charge;
 * stepDarkroom makes the timed changes.
 */
import { smoothstep } from '@/lib/easing';

export const DEVELOP_SECONDS = 3;
const HOLD_SECONDS = 3;
const DISSOLVE_SECONDS = 1;
const PHOTO_FADE_SECONDS = 0.85;
const CHARGE_PER_FRAME = 0.014;
/**
 * 21 frames give 0.294 and 22 give 0.308, so 22 are the shortest hold that develops.
 */
const MIN_CHARGE = 0.3;

export interface Darkroom {
  phase: 'idle' | 'charging' | 'reveal' | 'dissolve';
  /** Since the phase began. */
  seconds: number;
  charge: number;
  /** Whether the last release developed the photo. */
  isDeveloped: boolean;
}

export const createDarkroom = (): Darkroom => ({ phase: 'idle', seconds: 0, charge: 0, isDeveloped: false });

export function enterPhase(room: Darkroom, phase: Darkroom['phase']): void {
  Object.assign(room, { phase, seconds: 0, charge: 0 });
}

/** True when the charge was enough to develop the photo. */
export function releaseCharge(room: Darkroom): boolean {
  // Has to be read first, since enterPhase resets the charge.
  room.isDeveloped = room.charge > MIN_CHARGE;
  enterPhase(room, room.isDeveloped ? 'reveal' : 'dissolve');
  return room.isDeveloped;
}

export function stepDarkroom(room: Darkroom, seconds: number): void {
  room.seconds += seconds;
  if (room.phase === 'charging') room.charge = Math.min(1, room.charge + CHARGE_PER_FRAME);
  // The new phase starts at 0 seconds and drops any excess, so one long step can't also finish the
  // dissolve.
  if (room.phase === 'reveal' && room.seconds >= DEVELOP_SECONDS + HOLD_SECONDS) enterPhase(room, 'dissolve');
  if (room.phase === 'dissolve' && room.seconds >= DISSOLVE_SECONDS) enterPhase(room, 'idle');
}

export function photoOpacity({ phase, seconds, isDeveloped }: Darkroom): number {
  if (phase === 'reveal') return smoothstep(seconds / DEVELOP_SECONDS);
  return phase === 'dissolve' && isDeveloped ? Math.max(0, 1 - seconds / PHOTO_FADE_SECONDS) : 0;
}
