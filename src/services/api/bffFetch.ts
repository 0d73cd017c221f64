import type { JsonRecord } from '@/lib/values';
import { waitForAccessToken } from './accessTokens';
import { type ApiRequestInit, apiJson, apiRequest } from './apiRequest';

/** Returns the response whatever its status. Throws when the network fails, and "未登录" without a token. */
export const bffFetch = (pathOrUrl: string, request?: ApiRequestInit): Promise<Response> =>
  apiRequest(pathOrUrl, request);

/** A JSON call as the signed-in user. */
export const fetchApiJson = <Body extends object = JsonRecord>(
  path: string,
  request?: ApiRequestInit,
): Promise<Body> => apiJson<Body>(path, request);

/** A JSON call of the role and playlist services, which can be made before the stored session is restored. */
export const roleApiRequest = <Body extends object = JsonRecord>(
  path: string,
  request?: ApiRequestInit,
): Promise<Body> =>
  apiJson<Body>(path, request, { token: waitForAccessToken, refresh: true, timeZone: true });

export interface WorksRequest {
  method?: 'GET' | 'POST' | 'PATCH' | 'PUT' | 'DELETE';
  body?: JsonRecord;
}

/** A JSON call of the published-works services. */
export const profileWorksRequest = <Body extends object = JsonRecord>(
  path: string,
  { method = 'GET', body }: WorksRequest = {},
): Promise<Body> => fetchApiJson<Body>(path.startsWith('/') ? path : `/${path}`, { method, json: body });
