import { asRecord, asText, isRecord, type JsonRecord, parseJson } from '@/lib/values';

export const SESSION_STORAGE_KEY = 'vesaro-app-auth';

/** The stored session has had three shapes: the fields at the top, or inside `currentSession` or `session`. */
export interface StoredSession {
  top: JsonRecord;
  currentSession: JsonRecord | null;
  session: JsonRecord | null;
}

export function parseStoredSession(text: string | null): StoredSession | null {
  const top = parseJson(text);
  if (!isRecord(top)) return null;
  return {
    top,
    currentSession: isRecord(top.currentSession) ? top.currentSession : null,
    session: isRecord(top.session) ? top.session : null,
  };
}

/** The stored text with the session's fields at the top. */
export function inNewestShape(text: string | null): string | null {
  const shapes = parseStoredSession(text);
  const nested = shapes?.currentSession ?? shapes?.session;
  return nested && !shapes?.top.access_token ? JSON.stringify(nested) : text;
}

export function accessTokenOf(shapes: StoredSession | null): string | null {
  const token =
    shapes?.top.access_token || shapes?.currentSession?.access_token || shapes?.session?.access_token;
  return typeof token === 'string' && token ? token : null;
}

export function userOf(shapes: StoredSession | null): { id: string; email: string } | null {
  const inOrder = [shapes?.top, shapes?.currentSession, shapes?.session];
  const user = asRecord(inOrder.map((shape) => shape?.user).find((found) => isRecord(found) && found.id));
  return typeof user.id === 'string' ? { id: user.id, email: asText(user.email) } : null;
}

export const userIdOf = (shapes: StoredSession | null): string | null => userOf(shapes)?.id ?? null;

/** The claims of an access token. Throws when it can't be decoded. */
export function tokenClaims(accessToken: string): JsonRecord {
  const claims = (accessToken.split('.')[1] ?? '').replaceAll('-', '+').replaceAll('_', '/');
  return asRecord(JSON.parse(atob(claims)));
}
