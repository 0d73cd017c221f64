import type { Caller } from '../contract';
import type { RowChange } from '../db';
import type { Subscription } from './subscription';

export type Judge = (subscription: Subscription, token: string) => Promise<boolean>;

/** The result for the key, found once. */
export function once<Result>(known: Map<string, Promise<Result>>, key: string, find: () => Promise<Result>) {
  const result = known.get(key) ?? find();
  known.set(key, result);
  return result;
}

/** Tells whom one change concerns. Every question costs a query, so equal ones of a caller are asked once. */
export function createJudge(change: RowChange, callerOf: (token: string) => Promise<Caller | null>): Judge {
  const callers = new Map<string, Promise<Caller | null>>();
  const verdicts = new Map<string, Promise<boolean>>();
  return (subscription, token) =>
    once(verdicts, JSON.stringify([token, subscription.wanted]), async () => {
      // Looked up at each change: the token may have expired since the join.
      const caller = token ? await once(callers, token, () => callerOf(token)) : null;
      return subscription.covers(change, caller);
    });
}
