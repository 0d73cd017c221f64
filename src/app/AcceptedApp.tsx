import { useEffect } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { chooseByArrowKeys } from '@/lib/dom/arrowKeys';
import { keepFocus } from '@/lib/dom/keepFocus';
import { onceStorageFull, STORAGE_NOTICE_MS } from '@/lib/storage/storageFull';
import { MusicPlayerProvider } from '@/player/MusicPlayerProvider';
import { markAppReady } from '@/services/config/appUpdates/device';
import { i18next } from '@/texts/setup';
import { App } from './App';
import { AuthProvider } from './account/AuthProvider';
import { AppBootstrapProvider } from './providers/AppBootstrapProvider';
import { ChatSessionProvider } from './providers/ChatSessionProvider';
import { TimeZoneProvider } from './providers/TimeZoneProvider';

export { markAppReady };

const tellStorageFull = () =>
  showPassingTip(i18next.t('error.storage_full', { ns: 'common' }), STORAGE_NOTICE_MS);

/** Everything that must not start before the privacy policy is accepted. */
export default function AcceptedApp() {
  // Only now that the app is on the screen: the shell rolls back an update that never gets that far.
  useEffect(() => void markAppReady(), []);
  useEffect(() => onceStorageFull(tellStorageFull), []);
  useEffect(chooseByArrowKeys, []);
  useEffect(keepFocus, []);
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
