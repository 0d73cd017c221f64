import { isTimeout, within } from '@/lib/async/timeLimit';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { getBackendConfigError } from '@/platform/urls';
import { getSessionToken } from '@/services/api/accessTokens';
import { calculateBazi } from '@/services/insight/baziCalculation';
import type { BaziCalculationRequest } from '@/services/insight/model/baziData';
import type { AuthContextValue } from '@/state/auth';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';

const SESSION_LIMIT_MS = 5000;

async function requireToken(): Promise<string> {
  const token =
    getAccessTokenSnapshot() ??
    (await within(SESSION_LIMIT_MS, getSessionToken(), () => {
      throw new Error('error_session_timeout');
    }).catch((error) => console.warn('[Profile] getSession 失败:', error)));
  if (!token) throw new Error('error_session_expired');
  return token;
}

/** Nothing is written unless the server has returned a chart. */
export async function saveBirthData(
  request: BaziCalculationRequest,
  { user, updateProfile }: AuthContextValue,
): Promise<void> {
  const configError = getBackendConfigError();
  if (configError) throw new Error(configError);
  if (!user) throw new Error('error_login_required');
  const chart = await calculateBazi(request, requireToken);
  await updateProfile({ ...request, ...chart });
}

export function saveFailureText(error: unknown): string {
  let message = error instanceof Error ? error.message : 'error_operation_failed';
  if (error instanceof TypeError || isTimeout(error)) message = 'error_network_failed';
  if (!message.startsWith('error_')) return message;
  return i18next.t([message as TextKey<'profile'>, 'error_operation_failed'], { ns: 'profile' });
}
