import { createClient } from '@supabase/supabase-js';
import { authSessionStorage } from './authSessionStorage';
import { fetchAfterConsent } from './consentBarrier';
import { BACKEND_ANON_KEY } from './settings';
import { signInFetch } from './signInFetch';
import { SESSION_STORAGE_KEY } from './storedSession';
import { getBackendConfigError, getSocialApiBaseUrl, resolveBackendUrl } from './urls';

const backendUrl = resolveBackendUrl();
console.info('[Backend] runtime config:', { pageOrigin: window.location.origin, backendUrl });

// A wrong URL must stop the start: a half-working app would lose what its users write.
const configError = getBackendConfigError();
if (configError) throw new Error(configError);

console.info('[SocialAPI] runtime config:', {
  pageOrigin: window.location.origin,
  resolvedBffUrl: getSocialApiBaseUrl() || '(same-origin)',
});

/** Everything done as the signed-in user. */
export const backendClient = createClient(backendUrl, BACKEND_ANON_KEY, {
  auth: {
    storage: authSessionStorage,
    storageKey: SESSION_STORAGE_KEY,
    persistSession: true,
    autoRefreshToken: true,
    flowType: 'pkce',
    detectSessionInUrl: false,
  },
  global: { fetch: signInFetch },
});

/** Public reads, the same for everybody. */
export const anonBackendClient = createClient(backendUrl, BACKEND_ANON_KEY, {
  auth: { persistSession: false, autoRefreshToken: false, storageKey: 'vesaro-anon' },
  global: { fetch: fetchAfterConsent },
});
