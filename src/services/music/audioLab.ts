import type { JsonRecord } from '@/lib/values';
import type { ApiRequestInit } from '@/services/api/apiRequest';
import { ApiError } from '@/services/api/replies';
import { isHtmlReply } from '@/services/api/webHostRequest';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { authorizedApiFetch, readApiBody } from './audioTools';

/** A call below "/api/audio-lab/", whatever its status. */
export const audioLabFetch = (path: string, request?: ApiRequestInit): Promise<Response> =>
  authorizedApiFetch(`/api/audio-lab/${path}`, request);

/** An HTML page instead of the API's answer is a failure, whatever its status. */
export async function readAudioLabReply(response: Response): Promise<JsonRecord> {
  if (await isHtmlReply(response))
    throw new ApiError('The audio service answered with a page.', response.status);
  return readApiBody(response);
}

/**
 * The message is the text for a membership refusal, otherwise empty, because the server's messages aren't
 * meant for users.
 */
export const audioLabRefusal = (status: number, body: JsonRecord): ApiError =>
  new ApiError(friendlyErrorMessage(body.detail, ''), status, body);

/** The body of a 2xx reply whose `ok` is true. Any other reply throws an `ApiError`. */
export async function audioLabJson(path: string, request?: ApiRequestInit): Promise<JsonRecord> {
  const response = await audioLabFetch(path, request);
  const body = await readAudioLabReply(response);
  if (!response.ok || body.ok !== true) throw audioLabRefusal(response.status, body);
  return body;
}
