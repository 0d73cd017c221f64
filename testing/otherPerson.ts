import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';
import type { TestAccount } from '../cloud/controls/client';
import { world } from './world';

export interface OtherPerson extends TestAccount {
  /** The hosted backend's published client, signed in as this user. */
  client: SupabaseClient;
}

/** Another user on a separate device; the page stays signed in to its own account. */
export async function meetPerson(displayName: string): Promise<OtherPerson> {
  const account = await world.createAccount({ displayName });
  const client = createClient(world.origin, LOCAL_ANON_KEY, {
    auth: { persistSession: false, autoRefreshToken: false, storageKey: account.profileId },
  });
  await client.auth.setSession(account.session);
  return { ...account, client };
}
