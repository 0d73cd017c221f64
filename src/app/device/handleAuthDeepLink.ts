import { parseUrl } from '@/lib/parseUrl';
import { asRecord } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { APP_WEB_HOST } from '@/platform/settings';
import { acceptAppAgreements } from '@/services/account/acceptance';
import { fetchAppAgreements } from '@/services/account/agreements';
import { recordAcceptance } from '../account/unacceptedSession';
import { savePendingRecovery } from '../signIn/pendingRecovery';
import { clearPendingSignupOtp } from '../signIn/pendingSignupOtp';

/** The parsed URL if it is the sign-in callback of our web host, else null. */
function parseCallback(text: string): URL | null {
  const url = parseUrl(text);
  const isCallback =
    url?.protocol === 'https:' && url.host === APP_WEB_HOST && url.pathname === '/auth-callback';
  return isCallback ? url : null;
}

/** The registration form is only sent with the agreements ticked, and its link only works on the same device. */
async function acceptAsRegistered(): Promise<void> {
  const agreements = await fetchAppAgreements();
  await acceptAppAgreements(
    agreements.map(({ slug, version }) => ({ slug, version })),
    'app_email_register',
  );
}

/**
 * Signs in with the link of a registration's or recovery's mail, after which the sign-in page has to ask for the
 * password. Resolves to false for a link that isn't a sign-in callback or has no usable parameters.
 */
export async function handleAuthDeepLink(text: string, signOut: () => Promise<void>): Promise<boolean> {
  const parameters = parseCallback(text)?.searchParams;
  const code = parameters?.get('code');
  if (code) {
    const { data, error } = await backendClient.auth.exchangeCodeForSession(code);
    if (error) {
      console.error('[DeepLinkAuth] exchangeCodeForSession 失败:', error.message);
      throw new Error('登录回调处理失败，请重试');
    }
    // The client's types lack this field.
    const isRecovery = asRecord(data).redirectType === 'recovery';
    clearPendingSignupOtp();
    savePendingRecovery(data.user.email ?? '', isRecovery ? 'reset' : 'first');
    if (!isRecovery) await recordAcceptance(acceptAsRegistered, signOut);
    return true;
  }
  const refusal = parameters?.get('error_description');
  if (!refusal) return false;
  console.warn('[DeepLinkAuth] OAuth 回调返回错误:', refusal);
  throw new Error(decodeURIComponent(refusal));
}
