import { asText } from '@/lib/values';
import { accessTokenOf, parseStoredSession, tokenClaims } from './sessionShapes';

/**
 * Sign-ins that were ended on this page. A token refresh or an account change that was running at that time
 * is still answered, and storing its session would sign the account in again.
 */
const ended = new Set<string>();

/** A refresh changes every token of a session, but not the id that its access tokens carry. */
function signInId(accessToken: string): string {
  try {
    return asText(tokenClaims(accessToken).session_id) || accessToken;
  } catch {
    return accessToken;
  }
}

const storedToken = (text: string | null): string | null => accessTokenOf(parseStoredSession(text));

export function noteEndedSession(storedText: string | null): void {
  const token = storedToken(storedText);
  if (token) ended.add(signInId(token));
}

/** Allows a session to be stored again, for callers that have checked that it is still valid. */
export function noteHeldSession(text: string): void {
  const token = storedToken(text);
  if (token) ended.delete(signInId(token));
}

export const hasEnded = (accessToken: string): boolean => ended.has(signInId(accessToken));

export function holdsEndedSession(storedText: string): boolean {
  const token = storedToken(storedText);
  return token !== null && hasEnded(token);
}
