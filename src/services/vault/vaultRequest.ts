import { getSessionToken } from '@/services/api/accessTokens';
import type { RequestPolicy } from '@/services/api/apiRequest';

/** The vault's lists and music changes carry the session's token only: no time zone, no second try. */
export const VAULT_REQUEST: RequestPolicy = { token: getSessionToken, missingTokenMessage: '未登录' };
