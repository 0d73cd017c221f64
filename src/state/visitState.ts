import { useEffect, useState } from 'react';
import { useLocation } from 'react-router';
import { useLatest } from '@/lib/react/useLatest';
import { userStore } from '@/lib/state/userStore';
import { useAuth } from './auth';

/** By name, with the key of the history entry in which the value was left. */
const leftStates = userStore<Record<string, { visit: string; value: unknown }>>(() => ({}));

/**
 * Like `useState`, for what a page shows: a user who returns to the same history entry finds it as it was left. Other
 * visits start from `initialize`.
 */
export function useVisitState<Value>(name: string, initialize: () => Value) {
  const store = leftStates(useAuth().user?.id ?? '');
  const visit = useLocation().key;
  const [value, setValue] = useState(() => {
    const left = store.getState()[name];
    return left?.visit === visit ? (left.value as Value) : initialize();
  });
  const latest = useLatest({ visit, value });
  useEffect(() => () => store.setState({ [name]: latest.current }), [store, name, latest]);
  return [value, setValue] as const;
}
