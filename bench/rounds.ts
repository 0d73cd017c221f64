import { fillAccount } from '../journeys/tour/accounts';
import { appStops } from '../journeys/tour/stops';
import { BLANK_PATH, navigate, visit } from '../journeys/tour/visit';
import type { Memory, Phone } from './phone';

const ROUNDS = 10;

/** Walks through every page of an account with content, again and again; yields what each round left in memory. */
export async function* memoryByRound(phone: Phone): AsyncGenerator<Memory> {
  const stops = appStops(await fillAccount(phone.world, phone.account));
  await phone.startApp();

  for (let round = 0; round < ROUNDS; round++) {
    for (const stop of stops) await visit(phone.page, stop);
    await navigate(phone.page, BLANK_PATH);
    yield await phone.memory();
  }
}
