import { requestLimitMs } from '@/lib/async/requestLimit';
import { withTimeout } from '@/lib/async/timeLimit';
import type { JsonRecord } from '@/lib/values';
import { getBffBaseUrl } from '@/platform/urls';
import { timezoneHeaders } from '@/services/time/clientTimeZone';
import { accountOfToken, getOptionalAccessToken, renewAccessToken } from './accessTokens';
import { NotSentError, NotSignedInError, UnreadableFileError } from './failures';
import { acceptedReply, type ReplyPolicy } from './replies';

type Token = string | null | undefined;

/**
 * How a group of calls talks to the own API. By default they are sent as the signed-in user, with one token
 * refresh and the time zone. If a policy sets a `token`, only the other options that it sets are on.
 */
export interface RequestPolicy {
  /**
   * The bearer token, or a function of `accessTokens` that gets it; the call fails if that returns none. With
   * `null` it is sent anonymously.
   */
  token?: Token | (() => Token | Promise<Token>);
  /** The error's message when nobody is signed in. */
  missingTokenMessage?: string;
  /** After a 401, refreshes the token and sends once more. */
  refresh?: boolean;
  /** Sends the user's time zone. */
  timeZone?: boolean;
  /** Aborts the call with a "TimeoutError" (`isTimeout`). Defaults to a minute, for files to ten. */
  timeoutMs?: number;
}

const AS_USER: RequestPolicy = { token: getOptionalAccessToken, refresh: true, timeZone: true };

/** The time limit of calls that answer only when their work is done. */
export const WORK_LIMIT_MS = 5 * 60_000;

/** Browsers limit the bodies of all running `keepalive` requests together to 64 KB. */
const MAX_KEEPALIVE_BYTES = 60_000;

/** Sending a long string blocks the page while the browser copies it; a blob doesn't. */
const MAX_TEXT_BODY_CHARACTERS = 50_000;

function jsonBody(json: unknown): string | Blob {
  const text = JSON.stringify(json);
  return text.length > MAX_TEXT_BODY_CHARACTERS ? new Blob([text]) : text;
}

export interface ApiRequestInit extends RequestInit {
  /** Sent as the JSON body; the method then defaults to POST. */
  json?: unknown;
}

/** The own API's base URL followed by the unchanged path. */
const prefixBffBase = (path: string): string => `${getBffBaseUrl()}${path}`;

/** After a 401, sends once more with a refreshed token if there is one. */
async function sendWithOneRefresh(
  token: string,
  send: (token: string) => Promise<Response>,
): Promise<Response> {
  const first = await send(token);
  if (first.status !== 401) return first;
  const refreshed = await renewAccessToken(accountOfToken(token));
  return refreshed ? send(refreshed) : first;
}

/** Other origins must never get the token. */
function isOwnApi(url: string): boolean {
  const originOf = (text: string) => new URL(text, window.location.href).origin;
  return [window.location.origin, originOf(getBffBaseUrl())].includes(originOf(url));
}

/** If a picked file was changed or deleted since, browsers report its upload as a lost connection. */
async function requireReadableFiles(body: BodyInit | null | undefined): Promise<void> {
  for (const value of body instanceof FormData ? body.values() : []) {
    if (typeof value === 'string') continue;
    await value
      .slice(0, 1)
      .arrayBuffer()
      .catch(() => {
        throw new UnreadableFileError();
      });
  }
}

async function fetchOnLine(url: string, request: RequestInit): Promise<Response> {
  const wasOffline = !navigator.onLine;
  try {
    return await fetch(url, request);
  } catch (error) {
    await requireReadableFiles(request.body);
    throw wasOffline && error instanceof TypeError ? new NotSentError(error.message) : error;
  }
}

async function send(pathOrUrl: string, request: ApiRequestInit, asked: RequestPolicy): Promise<Response> {
  const policy = asked.token === undefined ? { ...AS_USER, ...asked, token: AS_USER.token } : asked;
  const url = /^https?:\/\//i.test(pathOrUrl) ? pathOrUrl : prefixBffBase(pathOrUrl);
  const { json, ...init } = request;
  const jsonInit = json === undefined ? null : { method: init.method ?? 'POST', body: jsonBody(json) };
  if (init.keepalive && jsonInit) init.keepalive = new Blob([jsonInit.body]).size <= MAX_KEEPALIVE_BYTES;

  const sendWith = (token: Token): Promise<Response> => {
    const headers = new Headers(init.headers);
    if (jsonInit) headers.set('Content-Type', 'application/json');
    // Other hosts reject unknown headers (CORS).
    const sendsZone = policy.timeZone && isOwnApi(url);
    for (const [name, value] of Object.entries(sendsZone ? timezoneHeaders() : {})) {
      headers.set(name, value);
    }
    if (token) headers.set('Authorization', `Bearer ${token}`);
    else headers.delete('Authorization');
    // With its cache, the browser would hold a read back while an equal one is unanswered.
    return fetchOnLine(url, { cache: 'no-store', ...init, ...jsonInit, headers });
  };

  const token = typeof policy.token === 'function' ? await policy.token() : policy.token;
  if (!token && typeof policy.token === 'function') throw new NotSignedInError(policy.missingTokenMessage);
  if (!token || !isOwnApi(url)) return sendWith(null);
  return policy.refresh ? sendWithOneRefresh(token, sendWith) : sendWith(token);
}

function limited<Result>(
  request: ApiRequestInit,
  policy: RequestPolicy,
  run: (request: ApiRequestInit) => Promise<Result>,
): Promise<Result> {
  return withTimeout(policy.timeoutMs ?? requestLimitMs(request.body), request.signal, (signal) =>
    run({ ...request, signal }),
  );
}

/**
 * The core of every own-API call, by path or absolute URL: returns the response whatever its status. The time
 * limit ends when the headers arrive, so a body may stream for longer.
 */
export const apiRequest = (
  pathOrUrl: string,
  request: ApiRequestInit = {},
  policy: RequestPolicy = {},
): Promise<Response> => limited(request, policy, (init) => send(pathOrUrl, init, policy));

/** A call with a JSON reply. Throws an `ApiError` if it fails. The time limit includes the body. */
export const apiJson = <Body extends object = JsonRecord>(
  pathOrUrl: string,
  request: ApiRequestInit = {},
  policy: RequestPolicy & ReplyPolicy = {},
): Promise<Body> =>
  limited(request, policy, async (init) => acceptedReply<Body>(await send(pathOrUrl, init, policy), policy));
