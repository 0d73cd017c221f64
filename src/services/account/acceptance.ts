import { wait } from '@/lib/async/timeLimit';
import { asText } from '@/lib/values';
import { SIGN_IN_LIMIT_MS } from '@/platform/signInFetch';
import { apiRequest } from '@/services/api/apiRequest';
import { replyBody } from '@/services/api/replies';
import type { AcceptedAgreement } from './agreements';

export type AcceptanceChannel = 'app_phone_login' | 'app_email_login' | 'app_email_register';
export type ClientPlatform = 'web' | 'android';

const ATTEMPTS = 3;
const WAIT_STEP_MS = 300;

export async function acceptAppAgreements(
  agreements: AcceptedAgreement[],
  channel: AcceptanceChannel,
  clientPlatform: ClientPlatform = 'web',
): Promise<void> {
  for (let attempt = 1; ; attempt += 1) {
    const json = { agreements, channel, client_platform: clientPlatform };
    const response = await apiRequest(
      '/api/app/agreements/accept',
      { json },
      { timeoutMs: SIGN_IN_LIMIT_MS },
    );
    const reply = await replyBody(response);
    if (response.ok && reply.ok !== false) return;
    if (response.status !== 503 || attempt === ATTEMPTS) {
      throw new Error(asText(reply.detail) || asText(reply.message) || 'APP 协议确认记录失败');
    }
    await wait(WAIT_STEP_MS * attempt);
  }
}
