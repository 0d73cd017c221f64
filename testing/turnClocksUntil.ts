import { expect, vi } from 'vitest';
import { world } from './world';

const SERVICE_STEP_MS = 4000;
const PAGE_STEP_MS = 2000;

let unanswered = 0;
const { fetch } = window;
window.fetch = async (...request) => {
  unanswered += 1;
  try {
    return await fetch(...request);
  } finally {
    unanswered -= 1;
  }
};

/**
 * Advances the clocks of the services and of the page until the condition is true. The page's clock rests while the
 * services work on a request: how long they take depends on the machine, and no time limit may pass meanwhile.
 */
export async function turnClocksUntil(condition: () => unknown): Promise<void> {
  const turn = async () => {
    await world.advanceClock(SERVICE_STEP_MS);
    if (unanswered === 0) await vi.advanceTimersByTimeAsync(PAGE_STEP_MS);
    return condition();
  };
  await expect.poll(turn, { interval: 10, timeout: 30_000 }).toBeTruthy();
}
