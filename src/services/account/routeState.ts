import { asRecord, type JsonRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';

// History entries outlive a sign-out and can't be cleared, so the next account would find their state by going back.

/** Router state that only the current account can read later. */
export const privateRouteState = <State extends object>(state: State): State => ({
  ...state,
  accountId: accountScopeId(),
});

/** Empty if another account wrote it. */
export function readPrivateRouteState(state: unknown): JsonRecord {
  const record = asRecord(state);
  return record.accountId === accountScopeId() ? record : {};
}
