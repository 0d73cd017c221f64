import type { JsonRecord } from '@/lib/values';
import { isNativePlatform } from '@/platform/bridge';
import { bffUrl, isProductionWebHost } from '@/platform/urls';
import { type ApiRequestInit, apiRequest, WORK_LIMIT_MS } from '@/services/api/apiRequest';
import { errorText } from '@/services/api/errorText';
import { failureOf } from '@/services/api/failures';
import { replyBody } from '@/services/api/replies';

/** Own-API calls of the audio tools. */

/** A public web host serves the API itself, next to the app. */
const apiUrlFor = (path: string): string =>
  !isNativePlatform() && isProductionWebHost() ? path.replace(/^\/?/, '/') : bffUrl(path);

const AUTH_REQUIRED = 'AUTH_REQUIRED';

const HTML_START = /^\s*(?:<!doctype\s+html|<html)/i;

export async function isHtmlReply(response: Response): Promise<boolean> {
  const type = response.headers.get('content-type') ?? '';
  if (type.includes('text/html')) return true;
  if (type.includes('application/json') || type.startsWith('audio/')) return false;
  return HTML_START.test(await response.clone().text());
}

/**
 * Calls the own API with the client's token and returns the raw reply. A web host that doesn't know the path answers
 * with the app's HTML page; the call is then repeated once at the API's real URL.
 */
export async function authorizedApiFetch(path: string, request: ApiRequestInit = {}): Promise<Response> {
  const policy = {
    missingTokenMessage: AUTH_REQUIRED,
    // The server renders the sound before it answers.
    timeoutMs: WORK_LIMIT_MS,
  };
  const absolute = (url: string) => new URL(url, window.location.href).href;
  const [url, direct] = [absolute(apiUrlFor(path)), absolute(bffUrl(path))];
  const response = await apiRequest(url, request, policy);
  if (isNativePlatform() || direct === url || !(await isHtmlReply(response))) return response;
  return apiRequest(direct, request, policy);
}

/** The reply's JSON object. For another body, an object with the start of its text as `detail`. */
export async function readApiBody(response: Response): Promise<JsonRecord> {
  const type = response.headers.get('content-type') ?? '';
  if (type.includes('application/json')) return replyBody(response);
  const text = await response.text();
  const isPage = type.includes('text/html') || HTML_START.test(text);
  return { detail: isPage ? '' : text.slice(0, 200) };
}

/** The text that the user sees for a failed call: the error's own if it is meant for users, else `label`. */
export const audioToolFailure = (error: unknown, label: string): string =>
  failureOf(error).kind === 'signedOut' ? label : errorText(error, label);
