import { Suspense } from 'react';
import { useLocation } from 'react-router';
import { ErrorBoundary } from '@/components/layout/ErrorBoundary';
import { LoginPasswordDialog } from '@/features/settings/LoginPasswordDialog';
import { GlobalMusicPlayer } from '@/player/GlobalMusicPlayer';
import { AppRoutes } from './AppRoutes';
import { useDevice } from './device/useDevice';
import { BottomNav } from './navigation/BottomNav';
import { FloatingVaultButton } from './navigation/FloatingVaultButton';
import { BOTTOM_NAV_SAFE_BG_PATHS, showsBottomNav } from './navigation/items';
import { CrashedPage, PageCrashFallback } from './shell/DiscoverCrashFallback';
import { LineNotice } from './shell/LineNotice';
import { usePageArrivals } from './shell/pageArrivals';

export function App() {
  const { pathname, key } = useLocation();
  useDevice();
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
