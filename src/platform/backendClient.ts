import { createClient } from '@supabase/supabase-js';
import { authSessionStorage } from './authSessionStorage';
import { createBackendClient } from './backendClientFactory';
import { fetchAfterConsent } from './consentBarrier';
import { BACKEND_ANON_KEY } from './settings';
import { signInFetch } from './signInFetch';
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
export const backendClient = createBackendClient({ storage: authSessionStorage, fetch: signInFetch });

/** Public reads, the same for everybody. */
export const anonBackendClient = createClient(backendUrl, BACKEND_ANON_KEY, {
  auth: { persistSession: false, autoRefreshToken: false, storageKey: 'vesaro-anon' },
  global: { fetch: fetchAfterConsent },
});
