import { createClient } from '@supabase/supabase-js';
import { authSessionStorage } from './authSessionStorage';
import { createBackendClient } from './backendClientFactory';
import { fetchAfterConsent } from './consentBarrier';
import { BACKEND_ANON_KEY } from './settings';
import { signInFetch } from './signInFetch';
import { getSocialApiBaseUrl, resolveBackendUrl } from './urls';

const backendUrl = resolveBackendUrl();

// While a module is evaluated, a message costs more than all the rest: its line number takes a second parse.
queueMicrotask(() => {
  const pageOrigin = window.location.origin;
  console.info('[Backend] runtime config:', { pageOrigin, backendUrl });
  console.info('[SocialAPI] runtime config:', {
    pageOrigin,
    resolvedBffUrl: getSocialApiBaseUrl() || '(same-origin)',
  });
});

/** Everything done as the signed-in user. */
export const backendClient = createBackendClient({ storage: authSessionStorage, fetch: signInFetch });

/** Public reads, the same for everybody. */
export const anonBackendClient = createClient(backendUrl, BACKEND_ANON_KEY, {
  auth: { persistSession: false, autoRefreshToken: false, storageKey: 'vesaro-anon' },
  global: { fetch: fetchAfterConsent },
});
