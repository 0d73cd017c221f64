import { expect, vi } from 'vitest';
import { world } from './world';

/** Advances the clocks of the services and of the page, each by its own step, until the condition is true. */
export async function turnClocksUntil(
  condition: () => unknown,
  steps: { serviceMs: number; pageMs: number },
): Promise<void> {
  const turn = async () => {
    await world.advanceClock(steps.serviceMs);
    await vi.advanceTimersByTimeAsync(steps.pageMs);
    return condition();
  };
  await expect.poll(turn, { interval: 10, timeout: 30_000 }).toBeTruthy();
}
