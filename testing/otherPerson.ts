import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';
import type { TestAccount } from '../cloud/controls/client';
import { world } from './world';

export interface OtherPerson extends TestAccount {
  /** The hosted backend's published client, signed in as this user. */
  client: SupabaseClient;
}

/** The person writes many messages at once; some of them have the same time. The conversation must be open. */
export async function writeManyMessages(
  { client, profileId: sender_id }: OtherPerson,
  thread_id: string,
  bodies: readonly string[],
): Promise<void> {
  // Messages of the same time are sorted by their id.
  const ids = bodies.map(() => crypto.randomUUID()).sort();
  const rows = bodies.map((body, index) => ({ id: ids[index], thread_id, sender_id, body }));
  await client.from('chat_messages').insert(rows).throwOnError();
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
