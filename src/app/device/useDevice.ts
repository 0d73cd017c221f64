import { useEffect, useLayoutEffect } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { closeTopLayer } from '@/lib/dom/layers';
import { useLatest } from '@/lib/react/useLatest';
import { isAndroid, isNativePlatform } from '@/platform/bridge';
import { exitApp, onBackButton, onOpenedWithUrl } from '@/platform/plugins/appLifecycle';
import { useAuth } from '@/state/auth';
import { openOutsideLinksOverApp } from './outsideLinks';
import { clearKeyboardClasses, trackSoftKeyboard } from './trackSoftKeyboard';

/**
 * Handles the on-screen keyboard, the back button, outside links and sign-in links while the app is mounted.
 */
export function useDevice(): void {
  const { pathname } = useLocation();
  const navigate = useLatest(useNavigate());
  const { signOut } = useAuth();

  useEffect(() => trackSoftKeyboard(), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the keyboard is closed on each new page.
  useLayoutEffect(() => clearKeyboardClasses(), [pathname]);

  useEffect(() => {
    if (!isAndroid()) return;
    return onBackButton((canGoBack) => {
      if (closeTopLayer()) return;
      if (canGoBack) window.history.back();
      else void exitApp();
    });
  }, []);

  useEffect(() => (isNativePlatform() ? openOutsideLinksOverApp() : undefined), []);

  useEffect(() => {
    if (!isNativePlatform()) return;
    return onOpenedWithUrl(async (url) => {
      try {
        const { handleAuthDeepLink } = await import('./handleAuthDeepLink');
        if (await handleAuthDeepLink(url, signOut)) navigate.current('/auth', { replace: true });
      } catch (error) {
        console.error('[App] 深链登录回调失败:', error instanceof Error ? error.message : error);
      }
    });
  }, [navigate, signOut]);
}
