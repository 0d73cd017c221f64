import { MusicPlayerProvider } from '@/player/MusicPlayerProvider';
import { App } from './App';
import { AuthProvider } from './account/AuthProvider';
import { AppBootstrapProvider } from './providers/AppBootstrapProvider';
import { ChatSessionProvider } from './providers/ChatSessionProvider';
import { TimeZoneProvider } from './providers/TimeZoneProvider';

/** All that waits until the privacy policy is accepted. */
export default function AcceptedApp() {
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
