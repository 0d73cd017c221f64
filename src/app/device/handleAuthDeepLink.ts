import { parseUrl } from '@/lib/parseUrl';
import { backendClient } from '@/platform/backendClient';
import { APP_WEB_HOST } from '@/platform/settings';

/** The parsed URL if it is the sign-in callback of our web host, else null. */
function parseCallback(text: string): URL | null {
  const url = parseUrl(text);
  const isCallback =
    url?.protocol === 'https:' && url.host === APP_WEB_HOST && url.pathname === '/auth-callback';
  return isCallback ? url : null;
}

/**
 * Signs in with an app link. Resolves to false for a link that isn't a sign-in callback or has no
 * usable parameters.
 */
export async function handleAuthDeepLink(text: string): Promise<boolean> {
  const parameters = parseCallback(text)?.searchParams;
  const code = parameters?.get('code');
  if (code) {
    const { error } = await backendClient.auth.exchangeCodeForSession(code);
    if (!error) return true;
    console.error('[DeepLinkAuth] exchangeCodeForSession 失败:', error.message);
    throw new Error('登录回调处理失败，请重试');
  }
  const refusal = parameters?.get('error_description');
  if (!refusal) return false;
  console.warn('[DeepLinkAuth] OAuth 回调返回错误:', refusal);
  throw new Error(decodeURIComponent(refusal));
}
