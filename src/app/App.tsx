import { Suspense, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation } from 'react-router';
import { ErrorBoundary } from '@/components/layout/ErrorBoundary';
import { LoginPasswordDialog } from '@/features/settings/LoginPasswordDialog';
import { GlobalMusicPlayer } from '@/player/GlobalMusicPlayer';
import { AppRoutes, pageNameOf } from './AppRoutes';
import { useDevice } from './device/useDevice';
import { BottomNav } from './navigation/BottomNav';
import { FloatingVaultButton } from './navigation/FloatingVaultButton';
import { BOTTOM_NAV_SAFE_BG_PATHS, showsBottomNav } from './navigation/items';
import { CrashedPage, PageCrashFallback } from './shell/DiscoverCrashFallback';
import { LineNotice } from './shell/LineNotice';
import { usePageArrivals } from './shell/pageArrivals';

function usePageTitle(pathname: string): void {
  const { t } = useTranslation('pages');
  useEffect(() => {
    const name = pageNameOf(pathname);
    if (name) document.title = `${t(name)} · VESARO`;
  }, [pathname, t]);
}

export function App() {
  const { pathname, key } = useLocation();
  useDevice();
  usePageTitle(pathname);
  usePageArrivals();

  const hasNav = showsBottomNav(pathname);
  return (
    <>
      <ErrorBoundary
        label="route"
        resetKey={key}
        fallback={(crash) => <CrashedPage crash={crash} fallback={PageCrashFallback} />}
      >
        <Suspense fallback={<div className="page-loader" />}>
          <AppRoutes />
        </Suspense>
      </ErrorBoundary>
      <div className="bottom-nav-fixed">
        <BottomNav
          visible={hasNav}
          className={BOTTOM_NAV_SAFE_BG_PATHS.includes(pathname) ? 'bottom-nav--safe-bg' : ''}
        />
      </div>
      <GlobalMusicPlayer />
      <FloatingVaultButton visible={hasNav} />
      <LoginPasswordDialog />
      <LineNotice />
    </>
  );
}
