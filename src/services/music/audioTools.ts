import type { JsonRecord } from '@/lib/values';
import { type ApiRequestInit, WORK_LIMIT_MS } from '@/services/api/apiRequest';
import { errorText } from '@/services/api/errorText';
import { failureOf } from '@/services/api/failures';
import { replyBody } from '@/services/api/replies';
import { isHtmlText, webHostRequest } from '@/services/api/webHostRequest';

/** Own-API calls of the audio tools. */

const AUTH_REQUIRED = 'AUTH_REQUIRED';

/** Calls the own API with the client's token and returns the raw reply. */
export const authorizedApiFetch = (path: string, request?: ApiRequestInit): Promise<Response> =>
  webHostRequest(path, request, {
    missingTokenMessage: AUTH_REQUIRED,
    // The server renders the sound before it answers.
    timeoutMs: WORK_LIMIT_MS,
  });

/** The reply's JSON object. For another body, an object with the start of its text as `detail`. */
export async function readApiBody(response: Response): Promise<JsonRecord> {
  const type = response.headers.get('content-type') ?? '';
  if (type.includes('application/json')) return replyBody(response);
  const text = await response.text();
  const isPage = type.includes('text/html') || isHtmlText(text);
  return { detail: isPage ? '' : text.slice(0, 200) };
}

/** The text that the user sees for a failed call: the error's own if it is meant for users, else `label`. */
export const audioToolFailure = (error: unknown, label: string): string =>
  failureOf(error).kind === 'signedOut' ? label : errorText(error, label);
