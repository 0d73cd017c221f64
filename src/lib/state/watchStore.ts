import type { StoreApi } from 'zustand';
import { shallow } from 'zustand/vanilla/shallow';

type Cleanup = () => void;
// biome-ignore lint/suspicious/noConfusingVoidType: like a React effect, it may return nothing.
export type StoreEffect<State> = (state: State) => Cleanup | void;

/**
 * `useEffect` for a store: runs `effect` now and whenever one of its inputs has changed, after the previous
 * run's cleanup. Synchronous updates in a row count as one change. Returns a cleanup function.
 */
export function watchStore<State>(
  store: StoreApi<State>,
  inputsOf: (state: State) => unknown[],
  effect: StoreEffect<State>,
): Cleanup {
  let inputs: unknown[] | undefined;
  let cleanup: ReturnType<StoreEffect<State>>;
  let isStopped = false;

  function check(): void {
    if (isStopped) return;
    const state = store.getState();
    const next = inputsOf(state);
    if (shallow(inputs, next)) return;
    inputs = next;
    cleanup?.();
    cleanup = effect(state);
  }

  const unsubscribe = store.subscribe(() => queueMicrotask(check));
  check();
  return () => {
    isStopped = true;
    unsubscribe();
    cleanup?.();
  };
}
