import { createClient } from '@supabase/supabase-js';
import { authSessionStorage } from './authSessionStorage';
import { createBackendClient } from './backendClientFactory';
import { fetchAfterConsent } from './consentBarrier';
import { inNewestShape } from './sessionShapes';
import { BACKEND_ANON_KEY } from './settings';
import { signInFetch } from './signInFetch';
import { getSocialApiBaseUrl, resolveBackendUrl } from './urls';

export type { Session, User } from '@supabase/supabase-js';

const backendUrl = resolveBackendUrl();

// Logged later, because a message during module evaluation is slow: the browser parses the script again for its line
// number.
queueMicrotask(() => {
  const pageOrigin = window.location.origin;
  console.info('[Backend] runtime config:', { pageOrigin, backendUrl });
  console.info('[SocialAPI] runtime config:', {
    pageOrigin,
    resolvedBffUrl: getSocialApiBaseUrl() || '(same-origin)',
  });
});

/** The client deletes a session that it finds in an older shape. */
const storage = {
  ...authSessionStorage,
  getItem: async (key: string) => inNewestShape(await authSessionStorage.getItem(key)),
  /** The client also removes keys while it signs somebody in, and that must not fail because of the phone's keystore. */
  removeItem: (key: string) =>
    authSessionStorage.removeItem(key).catch((error) => console.warn('[Backend] key not removed:', error)),
};

/** For all calls as the signed-in user. */
export const backendClient = createBackendClient({ storage, fetch: signInFetch });

/** For public reads, which are the same for everybody. */
export const anonBackendClient = createClient(backendUrl, BACKEND_ANON_KEY, {
  auth: { persistSession: false, autoRefreshToken: false, storageKey: 'vesaro-anon' },
  global: { fetch: fetchAfterConsent },
});
