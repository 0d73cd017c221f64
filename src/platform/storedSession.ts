import { authSessionStorage, readStoredItemSync } from './authSessionStorage';
import { noteHeldSession } from './endedSessions';
import { accessTokenOf, parseStoredSession, SESSION_STORAGE_KEY, userOf } from './sessionShapes';

/** The backend client stores the code verifier of a running sign-in under this suffix. */
const CODE_VERIFIER_KEY = `${SESSION_STORAGE_KEY}-code-verifier`;

export interface AuthSnapshot {
  authUid: string;
  /** Empty for an account with only a phone number. */
  email: string;
  accessToken: string;
}

export const readStoredSessionSync = (): string | null => readStoredItemSync(SESSION_STORAGE_KEY);

export const readStoredSession = (): Promise<string | null> =>
  authSessionStorage.getItem(SESSION_STORAGE_KEY);

export function writeStoredSession(text: string): Promise<void> {
  noteHeldSession(text);
  return authSessionStorage.setItem(SESSION_STORAGE_KEY, text);
}

export async function clearStoredSession(): Promise<void> {
  await Promise.all([
    authSessionStorage.removeItem(SESSION_STORAGE_KEY),
    authSessionStorage.removeItem(CODE_VERIFIER_KEY),
  ]);
}

let snapshotText: string | null = null;
let snapshot: AuthSnapshot | null = null;

/**
 * The signed-in user, read synchronously from the stored session. Long lists call this for every image, so
 * the text is parsed again only when it has changed.
 */
export function readAuthSnapshot(): AuthSnapshot | null {
  const text = readStoredSessionSync();
  if (text !== snapshotText) {
    snapshotText = text;
    snapshot = parseSnapshot(text);
  }
  return snapshot;
}

function parseSnapshot(text: string | null): AuthSnapshot | null {
  const shapes = parseStoredSession(text);
  const user = userOf(shapes);
  const accessToken = accessTokenOf(shapes);
  return user && accessToken ? { authUid: user.id, email: user.email, accessToken } : null;
}

export const getAuthUid = (): string | null => readAuthSnapshot()?.authUid ?? null;

/** The account's part in the storage keys of its data. */
export const accountScopeId = (): string => getAuthUid() ?? 'anonymous';

export const getAccessTokenSnapshot = (): string | null => readAuthSnapshot()?.accessToken ?? null;
