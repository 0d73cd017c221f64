/*
 * Runs the model without a canvas, using `hold` to press, wait and release in one call, and checks
 * what that leaves in the state.
 */
import { expect, test } from 'vitest';
import {
  createTrajectories,
  openFan,
  releaseFan,
  stepFan,
  stepWaves,
  type Trajectories,
} from './trajectories';

function hold(state: Trajectories, ms: number): boolean {
  state.fan = openFan({ x: 0, y: 0 });
  stepFan(state, ms);
  stepWaves(state, ms);
  return releaseFan(state, 0);
}

test('the waves stand still under the finger, and a brief press changes nothing', () => {
  const state = createTrajectories();
  // The charge of 0.15 that a commit needs is reached between the holds of 110 and 120 ms used
  // here.
  expect(hold(state, 110)).toBe(false);
  expect(state).toEqual(createTrajectories());
});

test('a commit grows into the wave in 850 ms, and only the last three stay', () => {
  const state = createTrajectories();
  expect(hold(state, 120)).toBe(true);
  const first = state.harmonics[0]!;
  stepFan(state, 850);
  stepWaves(state, 850);
  expect([first.amp, state.fan]).toEqual([first.targetAmp, null]);

  // With the first, these make four commits, so the oldest harmonic drops out of the list.
  for (let commit = 0; commit < 3; commit++) hold(state, 120);
  expect(state.harmonics).toHaveLength(3);
  expect(state.harmonics).not.toContain(first);
});
