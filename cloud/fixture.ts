import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import WebSocket from 'ws';
import { LOCAL_ANON_KEY } from './auth/anonKey';
import type { Database } from './contract';
import { type CloudWorld, cloudWorld, type TestAccount } from './controls/client';
import { type CloudOptions, startCloud } from './server';

export interface CloudFixture {
  world: CloudWorld;
  /** To set up state that no call can create. */
  db: Database;
  /** A plain request to the services, as this account or as a visitor. */
  request(path: string, init?: RequestInit, as?: TestAccount): Promise<Response>;
  /** The hosted backend's published client, configured as in the app. */
  client(): SupabaseClient;
  /** The same client, signed in as a new user. */
  person(): Promise<{ account: TestAccount; client: SupabaseClient }>;
  close(): Promise<void>;
}

/** Starts separate services for one test file, for tests in Node.js. */
export async function openCloud(options: CloudOptions = {}): Promise<CloudFixture> {
  const cloud = await startCloud({ ...options, controls: true });
  const world = cloudWorld(cloud.port);

  const client = () => {
    const kept = new Map<string, string>();
    return createClient(world.origin, LOCAL_ANON_KEY, {
      auth: {
        flowType: 'pkce',
        autoRefreshToken: false,
        storage: {
          getItem: (key) => kept.get(key) ?? null,
          setItem: (key, value) => void kept.set(key, value),
          removeItem: (key) => void kept.delete(key),
        },
      },
      global: { headers: world.headers },
      realtime: { transport: WebSocket as never },
    });
  };

  return {
    world,
    db: cloud.db,
    client,
    request: (path, init = {}, as) =>
      fetch(world.origin + path, {
        ...init,
        headers: {
          ...world.headers,
          ...(as && { authorization: `Bearer ${as.session.access_token}` }),
          ...(init.headers as Record<string, string>),
        },
      }),
    async person() {
      const account = await world.createAccount();
      const signedIn = client();
      await signedIn.auth.setSession(account.session);
      return { account, client: signedIn };
    },
    close: cloud.close,
  };
}
