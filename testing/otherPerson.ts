import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';
import type { TestAccount } from '../cloud/controls/client';
import { world } from './world';

export interface OtherPerson extends TestAccount {
  /** The published client, signed in as this person. */
  client: SupabaseClient;
}

/** Somebody else on a device of their own, while the page belongs to its own account. */
export async function meetPerson(displayName: string): Promise<OtherPerson> {
  const account = await world.createAccount({ displayName });
  const client = createClient(world.origin, LOCAL_ANON_KEY, {
    auth: { persistSession: false, autoRefreshToken: false, storageKey: account.profileId },
  });
  await client.auth.setSession(account.session);
  return { ...account, client };
}
