import { getSessionToken } from '@/services/api/accessTokens';
import type { RequestPolicy } from '@/services/api/apiRequest';

const NOT_SIGNED_IN = '未登录';

/** The vault's lists and music changes carry the session's token only: no time zone, no second try. */
export const VAULT_REQUEST: RequestPolicy = { token: getSessionToken, missingTokenMessage: NOT_SIGNED_IN };

export const isSignedOutError = (error: unknown): boolean =>
  error instanceof Error && error.message === NOT_SIGNED_IN;
