import { fillAccount } from '../journeys/tour/accounts';
import { appStops } from '../journeys/tour/stops';
import { BLANK_PATH, navigate, visit } from '../journeys/tour/visit';
import type { Memory, Phone } from './phone';

const ROUNDS = 10;
/** The first round fills the caches, so the last round is compared with the second. */
export const BASELINE_ROUND = 2;

export interface RoundMemory extends Memory {
  /**
   * The two parts of the heap. Measuring them takes a slow snapshot, so only the compared rounds have them.
   */
  codeKb?: number;
  dataKb?: number;
}

/**
 * Visits every page of an account with content, round after round; yields the memory in use after each round.
 */
export async function* memoryByRound(phone: Phone): AsyncGenerator<RoundMemory> {
  const stops = appStops(await fillAccount(phone.world, phone.account));
  await phone.startApp();

  for (let round = 1; round <= ROUNDS; round++) {
    for (const stop of stops) await visit(phone.page, stop);
    await navigate(phone.page, BLANK_PATH);
    const memory = await phone.memory();
    if (round === BASELINE_ROUND || round === ROUNDS) {
      const codeKb = await phone.compiledCodeKb();
      yield { ...memory, codeKb, dataKb: memory.heapKb - codeKb };
    } else yield memory;
  }
}
