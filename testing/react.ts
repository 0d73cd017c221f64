import { act } from 'react';

/** Runs `work`, and resolves when React has rendered all of its consequences, including effects. */
export async function settle(work: () => unknown): Promise<void> {
  Reflect.set(globalThis, 'IS_REACT_ACT_ENVIRONMENT', true);
  try {
    await act(async () => void (await work()));
  } finally {
    Reflect.set(globalThis, 'IS_REACT_ACT_ENVIRONMENT', false);
  }
}
