import { act } from 'react';

/** Runs `work` and settles when React has rendered all that follows from it, effects included. */
export async function settle(work: () => unknown): Promise<void> {
  Reflect.set(globalThis, 'IS_REACT_ACT_ENVIRONMENT', true);
  try {
    await act(async () => void (await work()));
  } finally {
    Reflect.set(globalThis, 'IS_REACT_ACT_ENVIRONMENT', false);
  }
}
