import type { Caller } from '../contract';
import type { RowChange } from '../db';
import type { Subscription } from './subscription';

export type Judge = (subscription: Subscription, token: string) => Promise<boolean>;

/** Returns the result for the key, and computes it only once. */
export function once<Result>(known: Map<string, Promise<Result>>, key: string, find: () => Promise<Result>) {
  const result = known.get(key) ?? find();
  known.set(key, result);
  return result;
}

/** Decides who receives a change. Every check costs a query, so equal subscriptions and callers share one. */
export function createJudge(
  change: RowChange,
  callerOf: (token: string) => Promise<Caller | null>,
  mayRead: (change: RowChange, caller: Caller | null) => Promise<boolean>,
): Judge {
  const wanted = new Map<string, Promise<boolean>>();
  const readers = new Map<string, Promise<boolean>>();
  return async (subscription, token) =>
    (await once(wanted, JSON.stringify(subscription.wanted), () => subscription.covers(change))) &&
    // Checked at each change, since the token may have expired since the join.
    once(readers, token, async () => mayRead(change, token ? await callerOf(token) : null));
}
