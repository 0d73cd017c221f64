import { isRecord, type JsonRecord, parseJson } from '../lib/values';
import { authSessionStorage, readStoredItemSync } from './authSessionStorage';
import { noteHeldSignIn } from './endedSignIns';

export const SESSION_STORAGE_KEY = 'vesaro-app-auth';
/** The backend client keeps the code verifier of a running sign-in under this suffix. */
const CODE_VERIFIER_KEY = `${SESSION_STORAGE_KEY}-code-verifier`;

export interface AuthSnapshot {
  authUid: string;
  accessToken: string;
}

/** The stored sign-in has had three shapes: the fields at the top, or inside `currentSession` or `session`. */
export interface SessionShapes {
  top: JsonRecord;
  currentSession: JsonRecord | null;
  session: JsonRecord | null;
}

export function parseStoredSession(text: string | null): SessionShapes | null {
  const top = parseJson(text);
  if (!isRecord(top)) return null;
  return {
    top,
    currentSession: isRecord(top.currentSession) ? top.currentSession : null,
    session: isRecord(top.session) ? top.session : null,
  };
}

export const readStoredSessionSync = (): string | null => readStoredItemSync(SESSION_STORAGE_KEY);

export const readStoredSession = (): Promise<string | null> =>
  authSessionStorage.getItem(SESSION_STORAGE_KEY);

export function writeStoredSession(text: string): Promise<void> {
  noteHeldSignIn(text);
  return authSessionStorage.setItem(SESSION_STORAGE_KEY, text);
}

export async function clearStoredSession(): Promise<void> {
  await Promise.all([
    authSessionStorage.removeItem(SESSION_STORAGE_KEY),
    authSessionStorage.removeItem(CODE_VERIFIER_KEY),
  ]);
}

/** Who is signed in, read from the stored sign-in without waiting. */
export function readAuthSnapshot(): AuthSnapshot | null {
  const shapes = parseStoredSession(readStoredSessionSync());
  if (!shapes) return null;
  const inOrder = [shapes.top, shapes.currentSession, shapes.session];
  const userId = inOrder.map((shape) => (isRecord(shape?.user) ? shape.user.id : undefined)).find(Boolean);
  const accessToken = inOrder.map((shape) => shape?.access_token).find(Boolean);
  if (typeof userId !== 'string' || typeof accessToken !== 'string') return null;
  return { authUid: userId, accessToken };
}

export const getAuthUid = (): string | null => readAuthSnapshot()?.authUid ?? null;

export const getAccessTokenSnapshot = (): string | null => readAuthSnapshot()?.accessToken ?? null;
