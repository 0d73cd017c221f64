import { wait, within, withTimeout } from '@/lib/async/timeLimit';
import { asText, finiteNumber, isRecord } from '@/lib/values';
import { anonBackendClient, backendClient } from '@/platform/backendClient';
import { accessTokenOf, parseStoredSession, tokenClaims } from '@/platform/sessionShapes';
import { BACKEND_ANON_KEY } from '@/platform/settings';
import { getAccessTokenSnapshot, readStoredSession, writeStoredSession } from '@/platform/storedSession';
import { backendBaseUrl } from '@/platform/urls';
import { isUndecided, NotSentError, NotSignedInError } from './failures';

const SESSION_READ_MS = 1200;
const REFRESH_LIMIT_MS = 20_000;
const FRESH_TOKEN_STEP_MS = 8000;

/** The headers of direct backend calls: the user's token, or the anonymous key when nobody is signed in. */
export function backendAuthHeaders(): { apikey: string; Authorization: string } {
  return {
    apikey: BACKEND_ANON_KEY,
    Authorization: `Bearer ${getAccessTokenSnapshot() ?? BACKEND_ANON_KEY}`,
  };
}

let runningRefresh: Promise<string | null> | null = null;

/** Callers share one running exchange: the backend takes each refresh token only once. */
function renewStoredToken(): Promise<string | null> {
  runningRefresh ??= within(REFRESH_LIMIT_MS, requestNewToken(), lateStep('刷新登录态'))
    .catch((error) => {
      throw new NotSentError(`token not renewed: ${error}`);
    })
    .finally(() => {
      runningRefresh = null;
    });
  return runningRefresh;
}

/** The id of the account that the token belongs to; null if it can't be decoded. */
export function accountOfToken(token: string): string | null {
  try {
    return asText(tokenClaims(token).sub) || null;
  } catch {
    return null;
  }
}

/**
 * Exchanges the account's refresh token for a new access token. Null means that its sign-in has ended, maybe because
 * another account has signed in. Without an answer it throws a `NotSentError`, since the call that needs the token can't
 * be sent.
 */
export async function renewAccessToken(authUid: string | null): Promise<string | null> {
  const token = await renewStoredToken();
  return token && accountOfToken(token) === authUid ? token : null;
}

/** The token of whoever is signed in. Also returns null if there was no answer. */
export const refreshAccessToken = (): Promise<string | null> => renewStoredToken().catch(() => null);

const storedRefreshToken = (text: string | null): string | null => {
  const shapes = parseStoredSession(text);
  const token = [shapes?.currentSession, shapes?.session, shapes?.top]
    .map((shape) => shape?.refresh_token)
    .find(Boolean);
  return typeof token === 'string' ? token : null;
};

/**
 * The client renews expired tokens by itself, too, and drops the answer if the stored ones have changed meanwhile.
 * So it makes the exchange for all. Only when it got no answer is there a direct one: for the next minute the client
 * doesn't try again, while the connection may be back.
 */
async function requestNewToken(): Promise<string | null> {
  const { auth } = backendClient;
  const refused = getAccessTokenSnapshot();
  let { data, error } = await auth.getSession();
  if (!error && data.session?.access_token === refused) ({ data, error } = await auth.refreshSession());
  if (!error) return data.session?.access_token ?? null;
  if (isUndecided(error)) {
    const token = await exchangeDirectly();
    // The client only passes on tokens of its own exchange. Open channels would receive nothing until the next one.
    if (token) void backendClient.realtime.setAuth().catch(() => {});
    return token;
  }
  // Another tab may have been first.
  const stored = accessTokenOf(parseStoredSession(await readStoredSession()));
  if (stored !== refused) return stored;
  await endSessionIfGone();
  return null;
}

/**
 * Signs out if the service says that the session or its account doesn't exist any more, for example because the account
 * was deleted on another device. A call that fails for any other reason changes nothing.
 */
export async function endSessionIfGone(): Promise<void> {
  const { auth } = backendClient;
  // The client itself removes an ended session.
  const { error } = await auth.getUser();
  if (error?.code === 'user_not_found') await auth.signOut({ scope: 'local' });
}

/** Whether the service says that the token's account doesn't exist any more. Leaves the client's own session alone. */
export async function isAccountDeleted(accessToken: string): Promise<boolean> {
  const { error } = await anonBackendClient.auth.getUser(accessToken);
  return error?.code === 'user_not_found';
}

async function exchangeDirectly(): Promise<string | null> {
  const sent = storedRefreshToken(await readStoredSession());
  if (!sent) return null;
  const reply = await withTimeout(REFRESH_LIMIT_MS, null, (signal) =>
    fetch(`${backendBaseUrl()}/auth/v1/token?grant_type=refresh_token`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', apikey: BACKEND_ANON_KEY },
      body: JSON.stringify({ refresh_token: sent }),
      signal,
    }),
  );
  if (reply.status === 400) return null;
  if (!reply.ok) throw new Error(`HTTP ${reply.status}`);
  const grant: unknown = await reply.json();
  if (!isRecord(grant) || typeof grant.access_token !== 'string' || !grant.access_token) return null;
  await keepNewTokens(sent, grant).catch(() => {});
  return grant.access_token;
}

/** Stores the new tokens, unless another session was stored while the exchange ran. */
async function keepNewTokens(sent: string, grant: Record<string, unknown>): Promise<void> {
  const text = await readStoredSession();
  const shapes = parseStoredSession(text);
  if (!shapes || storedRefreshToken(text) !== sent) return;
  // The expiry is compared with the phone's clock later, so it is computed with that clock.
  const lifetimeSeconds = finiteNumber(grant.expires_in);
  const expiresAt = lifetimeSeconds ? Math.round(Date.now() / 1000) + lifetimeSeconds : grant.expires_at;
  for (const shape of [shapes.top, shapes.currentSession, shapes.session]) {
    if (!shape) continue;
    shape.access_token = grant.access_token;
    shape.refresh_token = grant.refresh_token || sent;
    if (expiresAt) shape.expires_at = expiresAt;
  }
  await writeStoredSession(JSON.stringify(shapes.top));
}

/** The client's current token, or null when it doesn't answer in time. */
async function clientToken(limitMs: number): Promise<string | null> {
  try {
    return await within(limitMs, getSessionToken(), () => null);
  } catch {
    return null;
  }
}

/** The token of the backend client's current session, without a time limit. */
export async function getSessionToken(): Promise<string | null> {
  const { data } = await backendClient.auth.getSession();
  return data.session?.access_token ?? null;
}

/** A token from the stored session, else the client, else a refresh; an empty text when there is none. */
export async function getOptionalAccessToken(waitMs = SESSION_READ_MS): Promise<string> {
  return getAccessTokenSnapshot() ?? (await clientToken(waitMs)) ?? (await refreshAccessToken()) ?? '';
}

export async function requireAccessToken(): Promise<string> {
  const token = await getOptionalAccessToken();
  if (!token) throw new NotSignedInError();
  return token;
}

const RESTORE_LIMIT_MS = 12_000;
const RESTORE_STEP_MS = 120;
const CLIENT_ASK_EVERY_MS = 1000;

/**
 * Like `getOptionalAccessToken`, for calls during start-up: waits for the stored session to be restored.
 */
export async function waitForAccessToken(limitMs = RESTORE_LIMIT_MS): Promise<string | null> {
  const first = await getOptionalAccessToken();
  if (first) return first;
  const start = Date.now();
  let lastAsked = Number.NEGATIVE_INFINITY;
  while (Date.now() - start < limitMs) {
    await wait(RESTORE_STEP_MS);
    const snapshot = getAccessTokenSnapshot();
    if (snapshot) return snapshot;
    if (Date.now() - lastAsked > CLIENT_ASK_EVERY_MS) {
      lastAsked = Date.now();
      const token = await clientToken(SESSION_READ_MS);
      if (token) return token;
    }
  }
  return refreshAccessToken();
}

/** The token's expiry in seconds since the epoch, or null. Throws when the token can't be decoded. */
export function tokenExpiry(token: string): number | null {
  const { exp } = tokenClaims(token);
  return typeof exp === 'number' ? exp : null;
}

function unexpiredSnapshot(): string | null {
  const token = getAccessTokenSnapshot();
  if (!token) return null;
  try {
    const expiry = tokenExpiry(token);
    const now = Date.now() / 1000;
    if (expiry === null || now >= expiry) return null;
    if (now >= expiry - 60) console.warn('[getFreshAccessToken] token 即将过期但仍可用，直接使用');
    return token;
  } catch (error) {
    console.error('[getFreshAccessToken] 安全会话快照读取失败:', error);
    return null;
  }
}

const lateStep = (label: string) => (): never => {
  throw new Error(`${label} 超时，请检查网络后重试`);
};

/** A token for publishing and uploads, which take long: one that expires soon is refreshed first. */
export async function getFreshAccessToken(): Promise<string> {
  const snapshot = unexpiredSnapshot();
  if (snapshot) return snapshot;

  try {
    const { data, error } = await within(
      FRESH_TOKEN_STEP_MS,
      backendClient.auth.getSession(),
      lateStep('获取登录态'),
    );
    if (error) throw error;
    if (data.session?.access_token) return data.session.access_token;
  } catch (error) {
    console.error('[getFreshAccessToken] getSession 失败:', error);
    const stale = getAccessTokenSnapshot();
    if (stale) {
      console.warn('[getFreshAccessToken] getSession 失败，使用安全内存快照中的 token（可能已过期）');
      return stale;
    }
  }

  try {
    const { data, error } = await within(
      FRESH_TOKEN_STEP_MS,
      backendClient.auth.refreshSession(),
      lateStep('刷新登录态'),
    );
    if (error) console.error('[getFreshAccessToken] refreshSession 失败:', error);
    if (data.session?.access_token) return data.session.access_token;
  } catch (error) {
    console.error('[getFreshAccessToken] refreshSession 超时或失败:', error);
  }
  throw new NotSignedInError('登录态已失效，请重新登录后再发布');
}
