import { useEffect } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { onStorageFull } from '@/lib/storage/storageFull';
import { MusicPlayerProvider } from '@/player/MusicPlayerProvider';
import { markAppReady } from '@/services/config/appUpdates/device';
import { i18next } from '@/texts/setup';
import { App } from './App';
import { AuthProvider } from './account/AuthProvider';
import { AppBootstrapProvider } from './providers/AppBootstrapProvider';
import { ChatSessionProvider } from './providers/ChatSessionProvider';
import { TimeZoneProvider } from './providers/TimeZoneProvider';

const STORAGE_NOTICE_MS = 8000;

/** Everything that must not start before the privacy policy is accepted. */
export default function AcceptedApp() {
  // Called only once the app is on the screen: the shell rolls back an update that never gets that far.
  useEffect(() => void markAppReady(), []);
  useEffect(() => {
    const stop = onStorageFull(() => {
      stop();
      showPassingTip(i18next.t('error.storage_full', { ns: 'common' }), STORAGE_NOTICE_MS);
    });
    return stop;
  }, []);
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
