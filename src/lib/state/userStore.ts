import { createStore, type StoreApi } from 'zustand';
import type { UserRecord } from '../storage/userRecord';

export interface UserStoreContext<State> {
  userId: string;
  /** Aborted at sign-out: stop timers, pollers and requests with it. */
  signal: AbortSignal;
  /** Does nothing after the sign-out. */
  set(patch: Partial<State> | ((state: State) => Partial<State>)): void;
  get(): State;
}

let lifetime = new AbortController();

/** Aborted when the current user signs out. */
export const userSignal = (): AbortSignal => lifetime.signal;

const recordWriters = new Set<() => void>();

/**
 * State outside React, for work that outlives a page. Returns a function that gives the user's store, created on
 * first use; components subscribe to a slice with zustand's `useStore(storeOf(userId), selector)`. With a `record`,
 * the state is also kept on the device, so that it survives a reload.
 */
export function userStore<State extends object>(
  initialize: (context: UserStoreContext<State>) => State,
  record?: UserRecord<Partial<State>>,
): (userId: string) => StoreApi<State> {
  const stores = new Map<string, StoreApi<State>>();

  function create(userId: string): StoreApi<State> {
    const signal = userSignal();
    let initial: State;
    const store = createStore<State>((setState, get) => {
      const set: UserStoreContext<State>['set'] = (patch) => {
        if (!signal.aborted) setState(patch);
      };
      initial = initialize({ userId, signal, set, get });
      return { ...initial, ...record?.read(userId) };
    });
    if (record) {
      let written = store.getState();
      const keep = (state: State): void => {
        const changes = Object.entries(state).filter(
          ([name, value]) => written[name as keyof State] !== value,
        );
        if (changes.length === 0) return;
        // Writes only the changes, because another tab may have stored others.
        const isWritten = record.update(userId, (stored) => ({ ...stored, ...Object.fromEntries(changes) }));
        if (isWritten) written = state;
      };
      // A write after sign-out would bring back data that was cleared, or overwrite newer texts.
      signal.addEventListener('abort', store.subscribe(keep));
      recordWriters.add(() => {
        written = initial;
        keep(store.getState());
      });
    }
    stores.set(userId, store);
    signal.addEventListener('abort', () => stores.delete(userId));
    return store;
  }

  return (userId) => stores.get(userId) ?? create(userId);
}

/** Stores all records again, after the browser has cleared the site's data while the page still has them. */
export function rewriteRecords(): void {
  for (const write of recordWriters) write();
}

/** Ends every user store; the next use starts from its initial state. */
export function disposeUserStores(): void {
  const left = lifetime;
  lifetime = new AbortController();
  recordWriters.clear();
  left.abort();
}
