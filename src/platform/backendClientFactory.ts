import { createClient, type SupportedStorage } from '@supabase/supabase-js';
import { SESSION_STORAGE_KEY } from './sessionShapes';
import { BACKEND_ANON_KEY } from './settings';
import { resolveBackendUrl } from './urls';

interface BackendClientOptions {
  /** Local storage by default. */
  storage?: SupportedStorage;
  fetch?: typeof fetch;
}

/** Creates a client with the stored session. Without side effects, so standalone documents can import it. */
export function createBackendClient({ storage, fetch }: BackendClientOptions = {}) {
  return createClient(resolveBackendUrl(), BACKEND_ANON_KEY, {
    auth: {
      storage,
      storageKey: SESSION_STORAGE_KEY,
      persistSession: true,
      autoRefreshToken: true,
      flowType: 'pkce',
      // A prepared link could otherwise sign a visitor in to a stranger's account.
      detectSessionInUrl: false,
    },
    global: { fetch },
  });
}
