import { useLayoutEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { Outlet, useLocation } from 'react-router';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { WarningIcon } from '@/components/media/WarningIcon';
import { hasBirthDate, useAuth } from '@/state/auth';
import { useTheme } from '@/state/theme';
import { SignInRedirect } from '../guards/SignInRedirect';
import { awaitsNewPassword } from '../signIn/pendingRecovery';
import { LoadingScreen } from './LoadingScreen';
import { NebulaBackground } from './NebulaBackground';
import { StarfieldBackground } from './StarfieldBackground';
import './AppLayout.css';

const OWN_HEADER_PATHS = ['/my', '/circles', '/soul-archive'];
const BIRTH_DATE_PATHS = ['/explore', '/match', '/grow'];

/** The explore page has its own colours, and no light theme. */
function useExploreTheme(isExplore: boolean): void {
  const { theme, setDisplayThemeOverride } = useTheme();
  const isDarkened = isExplore && theme === 'light';

  useLayoutEffect(() => {
    setDisplayThemeOverride(isDarkened ? 'dark' : null);
    return () => setDisplayThemeOverride(null);
  }, [isDarkened, setDisplayThemeOverride]);

  useLayoutEffect(() => {
    document.documentElement.classList.toggle('explore-active', isExplore);
    return () => document.documentElement.classList.remove('explore-active');
  }, [isExplore]);
}

/** The layout of the signed-in tab pages that have none of their own. */
export function AppLayout() {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  const { user, profile, profileStored, loading, authReady } = useAuth();
  useExploreTheme(pathname === '/explore');

  if (loading || !authReady) return <LoadingScreen text={t('layout.loading')} />;
  if (!user || awaitsNewPassword()) return <SignInRedirect />;

  const isUserPage = pathname.startsWith('/user/');
  const hasOwnTop = isUserPage || pathname === '/my';
  return (
    <>
      <StarfieldBackground />
      <NebulaBackground />
      <div className="app">
        {!isUserPage && !OWN_HEADER_PATHS.includes(pathname) && <AppHeader />}
        <div className={hasOwnTop ? 'page active page--safe-top' : 'page active'}>
          <Outlet />
        </div>
        {BIRTH_DATE_PATHS.includes(pathname) && profileStored && !hasBirthDate(profile) && (
          <div className="layout-archive-warn" data-bottom-bar>
            <WarningIcon />
            {t('layout.archive_warn')}
          </div>
        )}
        {!isUserPage && <div id="comment-input-portal" />}
      </div>
    </>
  );
}
