import { type SetStateAction, useCallback, useEffect } from 'react';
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
  /** The saved values that it may replace: the one that it was typed over, and those that were sent since. */
  over?: string | string[];
}

/** For comparisons. Services trim texts and join spaces. */
const versionOf = (value: unknown): string =>
  JSON.stringify(typeof value === 'string' ? value.trim().replace(/\s+/g, ' ') : value);

/**
 * Like `useKeptState`, for an edit of the `saved` value. Without an edit it follows that. The fourth value tells whether
 * another value was saved since the edit began: then ask before saving it (`useConflictQuestion`). Once the edit
 * `mayReplace` that one, it doesn't any more.
 */
export function useKeptEdit<Value>(place: string, saved: Value) {
  const [kept, keep, drop] = useKeptState<KeptEdit<Value> | undefined>(place, undefined);
  const newest = versionOf(saved);
  const known = [kept?.over ?? []].flat();
  const isCurrent = known.includes(newest);
  const isEdit = kept && (isCurrent || ![...known, newest].includes(versionOf(kept.value)));
  const value = isEdit ? kept.value : saved;
  const hasArrived = Boolean(kept && !isEdit);
  // It would return as an edit of the value that is saved next.
  useEffect(() => {
    if (hasArrived) drop();
  }, [hasArrived, drop]);
  const set = (next: Value, mayReplace = false): void =>
    keep({ value: next, over: isEdit && !mayReplace ? known : newest });
  const forget = (arrived?: Value): void =>
    keep((now) =>
      now && arrived !== undefined && now.value !== arrived
        ? { value: now.value, over: [now.over ?? [], versionOf(arrived)].flat() }
        : undefined,
    );
  return [value, set, forget, Boolean(isEdit && !isCurrent)] as const;
}
