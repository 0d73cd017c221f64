import { withTimeout } from '@/lib/async/timeLimit';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { getSessionToken, refreshAccessToken } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { type AnswerEnd, type AnswerReading, readAnswer } from './readAnswer';

export interface RoleChatRequest {
  role_id: string;
  query: string;
  conversation_id?: string;
  inputs?: Record<string, never>;
}

export interface RoleChatStreamOptions extends AnswerReading {
  signal: AbortSignal;
  /** The time limit from the start until the response headers, including the reading of the token. */
  headerLimitMs?: number;
  onResponse?(response: Response): Promise<void>;
}

/** The client renews an expired token before it returns it, so a 401 needs no refresh. */
async function post(request: RoleChatRequest, signal: AbortSignal): Promise<Response | null> {
  // After a token renewal without an answer the client returns no token for a while, although the user is signed in.
  // With the old token the turn fails with a retry, instead of asking for a sign-in.
  const token = (await getSessionToken()) ?? (await refreshAccessToken()) ?? getAccessTokenSnapshot();
  return token ? apiRequest('/api/chat/role/messages', { json: request, signal }, { token }) : null;
}

/** Asks a role and passes on its answer as it arrives. Null when nobody is signed in. */
export async function streamRoleChat(
  request: RoleChatRequest,
  { signal, headerLimitMs, onResponse, ...reading }: RoleChatStreamOptions,
): Promise<AnswerEnd | null> {
  const response = await (headerLimitMs
    ? withTimeout(headerLimitMs, signal, (limited) => post(request, limited))
    : post(request, signal));
  if (!response) return null;
  await onResponse?.(response);
  if (!response.ok || !response.body) throw new Error(`API error: ${response.status}`);
  return readAnswer(response.body, reading);
}
