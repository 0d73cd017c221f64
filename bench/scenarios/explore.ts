import type { Scenario } from '../scenario';

const DRAG_STEPS = 30;

/** Turns the star chain, which lights up the whole sky. */
export default {
  path: '/explore',
  content: '.star-chain-canvas[width]',

  async interact({ mouse }) {
    await mouse.move(80, 300);
    await mouse.down();
    await mouse.move(300, 420, { steps: DRAG_STEPS });
    await mouse.up();
  },
} satisfies Scenario;
