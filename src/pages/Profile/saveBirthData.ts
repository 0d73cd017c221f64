import { latestOnly } from '@/lib/async/latestOnly';
import { within } from '@/lib/async/timeLimit';
import { userSignal } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { getBackendConfigError } from '@/platform/urls';
import { getSessionToken } from '@/services/api/accessTokens';
import { errorText } from '@/services/api/errorText';
import { calculateBazi } from '@/services/insight/baziCalculation';
import { sameBirthData } from '@/services/insight/birthData';
import type { BaziCalculationRequest } from '@/services/insight/model/baziData';
import { type AuthContextValue, ProfileChangedError } from '@/state/auth';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';

const SESSION_LIMIT_MS = 5000;

const saves = latestOnly();

async function requireToken(): Promise<string> {
  const token =
    getAccessTokenSnapshot() ??
    (await within(SESSION_LIMIT_MS, getSessionToken(), () => {
      throw new Error('error_session_timeout');
    }).catch((error) => console.warn('[Profile] getSession 失败:', error)));
  if (!token) throw new Error('error_session_expired');
  return token;
}

/**
 * Writes nothing unless the server has returned a chart. One that arrives after its page was left doesn't
 * replace newer birth data, or another user's. Throws a `ProfileChangedError` if another device has changed those of
 * `seen`, the profile that the user knows.
 */
export async function saveBirthData(
  request: BaziCalculationRequest,
  seen: JsonRecord,
  { user, updateProfile }: AuthContextValue,
): Promise<void> {
  const configError = getBackendConfigError();
  if (configError) throw new Error(configError);
  if (!user) throw new Error('error_login_required');
  const isNewest = saves.begin();
  const signal = userSignal();
  const chart = await calculateBazi(request, requireToken);
  if (!isNewest() || signal.aborted) return;
  const fields = { ...request, ...chart };
  await updateProfile(fields, sameBirthData(seen)).catch((error) => {
    if (!(error instanceof ProfileChangedError)) throw error;
    // The change may be this one, whose answer was lost.
    return updateProfile(fields, sameBirthData(fields));
  });
}

export function saveFailureText(error: unknown): string {
  const t = i18next.getFixedT(null, 'profile');
  if (error instanceof ProfileChangedError) return t('error_changed_elsewhere');
  const message = error instanceof Error ? error.message : '';
  return message.startsWith('error_')
    ? t([message as TextKey<'profile'>, 'error_operation_failed'])
    : errorText(error, t('error_operation_failed'));
}
