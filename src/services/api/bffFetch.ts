import { asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';
import { bffUrl, getBffBaseUrl } from '@/platform/urls';
import { timezoneHeaders } from '@/services/time/clientTimeZone';
import { refreshAccessToken, requireAccessToken, waitForAccessToken } from './accessTokens';

/** The own API's base followed by the path as it is. */
export const prefixBffBase = (path: string): string => `${getBffBaseUrl()}${path}`;

/** What every call of the own API carries: the user's time zone and, when there is one, the token. */
export const apiHeaders = (token?: string | null): Record<string, string> => ({
  ...timezoneHeaders(),
  ...(token && { Authorization: `Bearer ${token}` }),
});

export const jsonPost = (body: object): RequestInit => ({
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
});

/** Sends with the token; after a 401 once more with a refreshed one, when there is one. */
export async function sendWithOneRefresh(
  token: string,
  send: (token: string) => Promise<Response>,
): Promise<Response> {
  const first = await send(token);
  if (first.status !== 401) return first;
  const refreshed = await refreshAccessToken();
  return refreshed ? send(refreshed) : first;
}

/** The token is for the own API alone; an address elsewhere is asked without it. */
function takesToken(address: string): boolean {
  const target = new URL(address, window.location.href).origin;
  const base = getBffBaseUrl();
  return (
    target === window.location.origin ||
    (base !== '' && target === new URL(base, window.location.href).origin)
  );
}

/**
 * Calls the own API as the signed-in user, by path or absolute address, and gives the response whatever its
 * status. Throws "未登录" without a token, and when the network fails.
 */
export async function bffFetch(pathOrAddress: string, request: RequestInit = {}): Promise<Response> {
  const address = /^https?:\/\//i.test(pathOrAddress) ? pathOrAddress : prefixBffBase(pathOrAddress);
  const send = (token: string | null): Promise<Response> => {
    const headers = new Headers(request.headers);
    headers.delete('Authorization');
    for (const [name, value] of Object.entries(apiHeaders(token))) headers.set(name, value);
    return fetch(address, { ...request, headers });
  };
  const token = await requireAccessToken();
  return takesToken(address) ? sendWithOneRefresh(token, send) : send(null);
}

/** The reply's JSON object; a body that isn't one counts as empty. */
export async function replyBody(response: Response): Promise<JsonRecord> {
  const body: unknown = await response.json().catch(() => null);
  return isRecord(body) ? body : {};
}

/** What a refusal says in its `detail`: a text, or an object with a `message`. */
export const refusalText = (detail: unknown): string => asText(detail) || asText(asRecord(detail).message);

export const errorFromReply = async (response: Response, fallback: string): Promise<Error> =>
  new Error(refusalText((await replyBody(response)).detail) || fallback);

/** The text of a failed reply for the user, or null when the reply is good. */
function replyError(response: Response, body: JsonRecord): string | null {
  if (response.ok && body.ok !== false) return null;
  const told = body.detail || body.message || `请求失败(${response.status})`;
  return typeof told === 'string' ? told : '请求失败';
}

/** The body of a good reply; a failed one throws its text. */
export async function acceptedReply<Body extends JsonRecord = JsonRecord>(response: Response): Promise<Body> {
  const body = await replyBody(response);
  const error = replyError(response, body);
  if (error !== null) throw new Error(error);
  return body as Body;
}

/** A JSON call of the role and playlist services, which may come before the stored sign-in is back. */
export async function roleApiRequest<Body extends JsonRecord = JsonRecord>(
  path: string,
  request: RequestInit = {},
): Promise<Body> {
  const firstToken = await waitForAccessToken();
  if (!firstToken) throw new Error('未登录');
  const response = await sendWithOneRefresh(firstToken, (token) => {
    const headers = new Headers({ Authorization: `Bearer ${token}` });
    if (request.body) headers.set('Content-Type', 'application/json');
    new Headers(request.headers).forEach((value, name) => {
      headers.set(name, value);
    });
    for (const [name, value] of Object.entries(timezoneHeaders())) headers.set(name, value);
    return fetch(prefixBffBase(path), { ...request, headers });
  });
  return acceptedReply<Body>(response);
}

export interface WorksRequest {
  method?: 'GET' | 'POST' | 'PATCH' | 'PUT' | 'DELETE';
  body?: JsonRecord;
}

/** A JSON call of the published-works services. */
export async function profileWorksRequest<Body extends JsonRecord = JsonRecord>(
  path: string,
  { method = 'GET', body }: WorksRequest = {},
): Promise<Body> {
  const request = body ? { ...jsonPost(body), method } : { method };
  return acceptedReply<Body>(await bffFetch(bffUrl(path), request));
}

/** A JSON read through `bffFetch`. */
export async function fetchApiJson<Body extends JsonRecord = JsonRecord>(path: string): Promise<Body> {
  return acceptedReply<Body>(await bffFetch(path));
}
