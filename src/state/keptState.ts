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
 * Like `useState`, for what somebody types: it outlives the page and a reload. `place` is the field's unique key. Call
 * the third function when the text is discarded, or has arrived: then pass what was sent, so that newer text stays.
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
  /** The saved value that it was typed over, as JSON. Missing when it was typed during a save, which changes that. */
  over?: string;
}

/**
 * Like `useKeptState`, for an edit of the `saved` value. Once that has changed elsewhere the edit is ignored, so that
 * it never overwrites anything newer.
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
