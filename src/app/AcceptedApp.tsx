import { useEffect } from 'react';
import { MusicPlayerProvider } from '@/player/MusicPlayerProvider';
import { markAppReady } from '@/services/config/appUpdates/device';
import { App } from './App';
import { AuthProvider } from './account/AuthProvider';
import { AppBootstrapProvider } from './providers/AppBootstrapProvider';
import { ChatSessionProvider } from './providers/ChatSessionProvider';
import { TimeZoneProvider } from './providers/TimeZoneProvider';

/** Everything that must not start before the privacy policy is accepted. */
export default function AcceptedApp() {
  // Called only once the app is on the screen: the shell rolls back an update that never gets that far.
  useEffect(() => void markAppReady(), []);
  return (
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
  );
}
