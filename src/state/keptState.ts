import { type SetStateAction, useCallback } from 'react';
import { useStore } from 'zustand';
import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';
import { useAuth } from './auth';

/** For code outside React; the hook is `useKeptState`. */
export const keptStates = userStore<Record<string, unknown>>(
  () => ({}),
  userRecord({ key: (userId) => `vesaro_typed:${userId}`, parse: asRecord }),
);

/**
 * Like `useState`, for what somebody types: it outlives the page and a reload. `place` tells it from other fields.
 * Call the third function when the text has been given up, or has arrived: then name it, so that a newer one stays.
 */
export function useKeptState<Value>(place: string, initial: Value) {
  const store = keptStates(useAuth().user?.id ?? '');
  const kept = useStore(store, (all) => all[place]) as Value | undefined;
  const set = (next: SetStateAction<Value>): void =>
    store.setState((all) => {
      const current = (all[place] as Value | undefined) ?? initial;
      return { [place]: next instanceof Function ? next(current) : next };
    });
  const forget = useCallback(
    (arrived?: Value) =>
      store.setState((all) =>
        arrived === undefined || all[place] === arrived ? { [place]: undefined } : all,
      ),
    [store, place],
  );
  return [kept ?? initial, set, forget] as const;
}

interface KeptEdit<Value> {
  value: Value;
  /** What it was typed over; unknown while a save has just replaced that. */
  over?: string;
}

/**
 * Like `useKeptState`, for a change to what is `saved` already. If that has been changed elsewhere since, the kept one
 * counts no more, so that it never replaces anything newer.
 */
export function useKeptEdit<Value>(place: string, saved: Value) {
  const [kept, keep] = useKeptState<KeptEdit<Value> | undefined>(place, undefined);
  const over = JSON.stringify(saved);
  const value = kept && (kept.over ?? over) === over ? kept.value : saved;
  const set = (next: Value): void => keep({ value: next, over });
  const forget = (arrived?: Value): void =>
    keep((now) => (now && arrived !== undefined && now.value !== arrived ? { value: now.value } : undefined));
  return [value, set, forget] as const;
}
