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

/** Tells whom one change concerns. Every question costs a query, so equal subscriptions and callers ask once. */
export function createJudge(
  change: RowChange,
  callerOf: (token: string) => Promise<Caller | null>,
  mayRead: (change: RowChange, caller: Caller | null) => Promise<boolean>,
): Judge {
  const wanted = new Map<string, Promise<boolean>>();
  const readers = new Map<string, Promise<boolean>>();
  return async (subscription, token) =>
    (await once(wanted, JSON.stringify(subscription.wanted), () => subscription.covers(change))) &&
    // Looked up at each change: the token may have expired since the join.
    once(readers, token, async () => mayRead(change, token ? await callerOf(token) : null));
}
