import { type SetStateAction, useCallback, useEffect } from 'react';
import { useStore } from 'zustand';
import { compareCopies } from '@/lib/state/compareCopies';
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
  /** Absent if the edit was discarded after it was sent, because it may have arrived nevertheless. */
  value?: Value;
  /** The saved values that it may replace: first the one that it was typed over, then those that were sent. */
  over?: string | string[];
}

/** For comparisons. Services trim texts and join spaces. */
const versionOf = (value: unknown): string =>
  JSON.stringify(typeof value === 'string' ? value.trim().replace(/\s+/g, ' ') : value);

const knownTo = (edit?: KeptEdit<unknown>): string[] => [edit?.over ?? []].flat();

/**
 * Like `useKeptState`, for an edit of the `saved` value. Without an edit it follows that. Before the edit is saved,
 * `useConflictQuestion` takes the fourth value, and asks if another value was saved since the edit began.
 */
export function useKeptEdit<Value>(place: string, saved: Value) {
  const [kept, keep, drop] = useKeptState<KeptEdit<Value> | undefined>(place, undefined);
  const known = knownTo(kept);
  const draft = kept?.value;
  const isTyped = draft !== undefined;
  const typed = versionOf(draft);
  const compareWith = (version: string) => compareCopies(typed, version, known);
  const newest = versionOf(saved);
  const isEdit = isTyped && (newest === known[0] || ['edited', 'conflict'].includes(compareWith(newest)));
  const value = isTyped && isEdit ? draft : saved;
  const hasArrived = isTyped && !isEdit;
  // It would return as an edit of the value that is saved next.
  useEffect(() => {
    if (hasArrived) drop();
  }, [hasArrived, drop]);
  const set = (next: Value): void =>
    keep({ value: next, over: isEdit ? known : [newest, ...(isTyped ? [] : known)] });
  const forget = (arrived?: Value): void =>
    keep((now) => {
      const over = knownTo(now);
      if (arrived === undefined) return over.length > 1 ? { over } : undefined;
      return now && now.value !== arrived
        ? { value: now.value, over: [versionOf(arrived), ...over] }
        : undefined;
    });
  const store = keptStates(useAuth().user?.id ?? '');
  const edit = {
    /** Whether saving the edit would replace a value that its user hasn't seen. `stored` may be newer than `saved`. */
    isChangedElsewhere: (stored: unknown = saved): boolean =>
      isTyped && compareWith(versionOf(stored)) === 'conflict',
    /** Whether a save was not answered: then the stored value may be another than `saved`, and has to be replaced. */
    wasSent: isEdit && known.length > 1,
    /** Whether the user has changed, saved or discarded the edit since this rendering. */
    isOutdated: () => isTyped && (store.getState()[place] as KeptEdit<Value> | undefined)?.value !== draft,
    /**
     * Call it when the edit is sent: it may replace the `saved` value now. If the answer is lost, what was sent is no
     * change from elsewhere.
     */
    markSent(): void {
      if (isEdit) keep((now) => now && { ...now, over: [...new Set([newest, typed, ...knownTo(now)])] });
    },
    forget: () => forget(),
  };
  return [value, set, forget, edit] as const;
}
