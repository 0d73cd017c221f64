import type { JsonRecord } from '@/lib/values';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { refreshAccessToken, tokenExpiry } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { strictReplyBody } from '@/services/api/replies';

export const APP_UPDATE_AUTH_REQUIRED = 'app_update_auth_required';
export const APP_UPDATE_INTERNAL_ACCESS_MISSING = 'app_update_internal_access_missing';

export interface UpdateCheckOptions {
  /** Accept only an answer for the signed-in account, not one for a visitor. */
  requireAuthentication?: boolean;
  /** Accept only an answer for internal testers. */
  requireInternalAudience?: boolean;
}

const EXPIRY_SKEW_SECONDS = 60;

/** An unreadable token counts as expired. */
export function isTokenExpiring(token: string, skewSeconds: number): boolean {
  try {
    const expiry = tokenExpiry(token);
    return expiry === null || expiry <= Date.now() / 1000 + skewSeconds;
  } catch {
    return true;
  }
}

export async function getUpdateAccessToken(forceRefresh: boolean): Promise<string | null> {
  const stored = getAccessTokenSnapshot();
  if (stored && !forceRefresh && !isTokenExpiring(stored, EXPIRY_SKEW_SECONDS)) return stored;
  const refreshed = await refreshAccessToken();
  if (refreshed) return refreshed;
  return stored && !isTokenExpiring(stored, 0) ? stored : null;
}

/**
 * Reads an update endpoint of the own API. The server also answers visitors, so an expired token may show
 * only in the reply's fields and not in its status. In both cases the token is refreshed once.
 */
export async function fetchUpdateEndpoint(
  path: string,
  { requireAuthentication, requireInternalAudience }: UpdateCheckOptions = {},
): Promise<JsonRecord> {
  let token = await getUpdateAccessToken(false);
  let mayRefresh = true;
  async function tookNewToken(): Promise<boolean> {
    if (!mayRefresh) return false;
    mayRefresh = false;
    const refreshed = await getUpdateAccessToken(true);
    if (refreshed) token = refreshed;
    return refreshed !== null;
  }

  for (;;) {
    const response = await apiRequest(path, {}, { token, timeZone: true });
    if (response.status === 401 && (await tookNewToken())) continue;
    if (!response.ok) throw new Error(`app_update_${response.status}`);
    const body = await strictReplyBody(response, 'app_update_invalid_reply');
    if (requireAuthentication && body.request_authenticated !== true) {
      if (await tookNewToken()) continue;
      throw new Error(APP_UPDATE_AUTH_REQUIRED);
    }
    if (requireInternalAudience && body.internal_audience_eligible !== true) {
      throw new Error(APP_UPDATE_INTERNAL_ACCESS_MISSING);
    }
    return body;
  }
}
