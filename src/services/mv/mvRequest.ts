import type { JsonRecord } from '@/lib/values';
import { type ApiRequestInit, apiJson, type RequestPolicy, WORK_LIMIT_MS } from '@/services/api/apiRequest';
import type { ReplyPolicy } from '@/services/api/replies';
import { type PaidRequest, paidRequest } from '@/services/membership/paidRequest';

export const MV_PROJECTS_PATH = '/api/mv-video/projects';

export const mvProjectPath = (projectId: string): string =>
  `${MV_PROJECTS_PATH}/${encodeURIComponent(projectId)}`;

export const mvBranchPath = (projectId: string, branchId: string): string =>
  `${mvProjectPath(projectId)}/branches/${encodeURIComponent(branchId)}`;

/**
 * A call of the MV services, many of which answer when their work is done. It throws an `ApiError` unless the
 * status is 2xx and the body a JSON object whose `ok` is not false; `policy` can change these conditions.
 */
export const mvRequest = (
  path: string,
  request?: ApiRequestInit,
  policy?: ReplyPolicy & Pick<RequestPolicy, 'timeoutMs'>,
): Promise<JsonRecord> => {
  const timeoutMs = request?.json === undefined ? undefined : WORK_LIMIT_MS;
  return apiJson(path, request, { strict: true, timeoutMs, ...policy });
};

/** A call that costs points: see `paidRequest`, which compares `content` to recognise a repeat. */
export const paidMvRequest = (
  path: string,
  json: JsonRecord,
  content: unknown,
  options: Pick<PaidRequest<JsonRecord>, 'requestId' | 'signal'> = {},
): Promise<JsonRecord> =>
  paidRequest({
    ...options,
    content: [path, content],
    send: (client_request_id, signal) => mvRequest(path, { json: { ...json, client_request_id }, signal }),
  });
