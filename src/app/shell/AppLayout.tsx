import { useLayoutEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { Navigate, Outlet, useLocation } from 'react-router';
import { AppHeader } from '@/components/layout/AppHeader/AppHeader';
import { hasBirthDate, useAuth } from '@/state/auth';
import { useTheme } from '@/state/theme';
import { LoadingScreen } from './LoadingScreen';
import { NebulaBackground } from './NebulaBackground';
import { StarfieldBackground } from './StarfieldBackground';
import './AppLayout.css';

const OWN_HEADER_PATHS = ['/my', '/circles', '/soul-archive'];
const BIRTH_DATE_PATHS = ['/explore', '/match', '/grow'];

/** The explore page has colours of its own, and no light theme. */
function useExploreLook(isExplore: boolean): void {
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

/** The frame of the signed-in tab pages that bring none of their own. */
export function AppLayout() {
  const { t } = useTranslation();
  const { pathname } = useLocation();
  const { user, profile, loading, authReady } = useAuth();
  useExploreLook(pathname === '/explore');

  if (loading || !authReady) return <LoadingScreen text={t('layout.loading')} />;
  if (!user) return <Navigate to="/auth" replace />;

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
        {BIRTH_DATE_PATHS.includes(pathname) && !hasBirthDate(profile) && (
          <div className="layout-archive-warn">
            <svg
              width="14"
              height="14"
              viewBox="0 0 16 16"
              fill="none"
              stroke="var(--gold)"
              aria-hidden="true"
            >
              <path
                d="M8 2.2 14.4 13.4H1.6ZM8 6.4v3.4M8 11.6v.1"
                strokeWidth="1.3"
                strokeLinecap="round"
                strokeLinejoin="round"
              />
            </svg>
            {t('layout.archive_warn')}
          </div>
        )}
        {!isUserPage && <div id="comment-input-portal" />}
      </div>
    </>
  );
}
