import { StrictMode, useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { BrowserRouter } from 'react-router';
import { ErrorBoundary } from '@/components/layout/ErrorBoundary';
import { whenIdle } from '@/lib/async/idle';
import { routerWindow } from '@/lib/dom/layers';
import { lazyComponent } from '@/lib/react/lazyComponent';
import { isPurgePending } from '@/services/account/pendingPurge';
import { endUnacceptedSession } from './account/unacceptedSession';
import { PrivacyGate } from './privacy/PrivacyGate';
import { CrashScreen, PageCrashFallback } from './shell/DiscoverCrashFallback';
import { ThemeProvider } from './theme/ThemeProvider';

/**
 * Everything that waits for the privacy gate, in a chunk of its own: the first paint needs
 * only the gate's code.
 */
const fetchApp = () => import('./AcceptedApp');
const AcceptedApp = lazyComponent(fetchApp);
const AFTER_FIRST_PAINT = { timeoutMs: 200, fallbackMs: 50 };

/** Users may read the policy, or have no connection, for longer than the shell waits before it rolls back an update. */
const confirmStart = () =>
  void fetchApp().then(
    ({ markAppReady }) => markAppReady(),
    () => {},
  );

function Root() {
  useEffect(() => whenIdle(() => void fetchApp().catch(() => {}), AFTER_FIRST_PAINT), []);
  return (
    <StrictMode>
      {/* In a transition, navigating would keep the old page on the screen until the new one is fetched. */}
      <BrowserRouter window={routerWindow} useTransitions={false}>
        <div style={{ height: '100%' }}>
          <ThemeProvider>
            <PrivacyGate onShown={confirmStart}>
              <ErrorBoundary
                label="app"
                fallback={(crash) => (
                  <CrashScreen
                    crash={crash}
                    fallback={PageCrashFallback}
                    onBack={() => window.location.replace('/splash')}
                  />
                )}
              >
                <AcceptedApp />
              </ErrorBoundary>
            </PrivacyGate>
          </ThemeProvider>
        </div>
      </BrowserRouter>
    </StrictMode>
  );
}

/** Finishes removing the data of a deleted account, so that no screen finds remains of it. */
async function finishPurge(): Promise<void> {
  if (!isPurgePending()) return;
  const { resumePendingPurge } = await import('@/services/account/accountPurge');
  await resumePendingPurge();
}

export async function renderApp(): Promise<void> {
  await finishPurge().catch((error: unknown) => {
    console.error('[App] Local data purge failed:', error);
  });
  await endUnacceptedSession().catch((error: unknown) => {
    console.error('[App] Ending an unfinished sign-in failed:', error);
  });
  createRoot(document.getElementById('root')!).render(<Root />);
}
