import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { BrowserRouter } from 'react-router';
import { routerWindow } from '@/lib/dom/layers';
import { MusicPlayerProvider } from '@/player/MusicPlayerProvider';
import { resumePendingPurge } from '@/services/account/accountPurge';
import { App } from './App';
import { AuthProvider } from './account/AuthProvider';
import { endUnacceptedSession } from './account/unacceptedSession';
import { PrivacyGate } from './privacy/PrivacyGate';
import { AppBootstrapProvider } from './providers/AppBootstrapProvider';
import { ChatSessionProvider } from './providers/ChatSessionProvider';
import { TimeZoneProvider } from './providers/TimeZoneProvider';
import { ThemeProvider } from './theme/ThemeProvider';

/** Everything below the privacy gate waits until the policy is accepted. */
function Root() {
  return (
    <StrictMode>
      {/* As a transition, a navigation would keep the old page on the screen until the new one is fetched. */}
      <BrowserRouter window={routerWindow} useTransitions={false}>
        <div style={{ height: '100%' }}>
          <ThemeProvider>
            <PrivacyGate>
              <AuthProvider>
                <TimeZoneProvider>
                  <AppBootstrapProvider>
                    <MusicPlayerProvider>
                      <ChatSessionProvider>
                        <App />
                      </ChatSessionProvider>
                    </MusicPlayerProvider>
                  </AppBootstrapProvider>
                </TimeZoneProvider>
              </AuthProvider>
            </PrivacyGate>
          </ThemeProvider>
        </div>
      </BrowserRouter>
    </StrictMode>
  );
}

/** Finishes the removal of a deleted account's data first: no screen may find leftovers of it. */
export async function renderApp(): Promise<void> {
  await resumePendingPurge().catch((error: unknown) => {
    console.error('[App] Local data purge failed:', error);
  });
  await endUnacceptedSession().catch((error: unknown) => {
    console.error('[App] Ending an unfinished sign-in failed:', error);
  });
  createRoot(document.getElementById('root')!).render(<Root />);
}
