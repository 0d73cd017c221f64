import { useEffect } from 'react';
import { MusicPlayerProvider } from '@/player/MusicPlayerProvider';
import { markAppReady } from '@/services/config/appUpdates/device';
import { App } from './App';
import { AuthProvider } from './account/AuthProvider';
import { AppBootstrapProvider } from './providers/AppBootstrapProvider';
import { ChatSessionProvider } from './providers/ChatSessionProvider';
import { TimeZoneProvider } from './providers/TimeZoneProvider';

/** All that waits until the privacy policy is accepted. */
export default function AcceptedApp() {
  // Not before it is on the screen: the shell takes back an update that doesn't get so far.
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
