/*
 * Sets up the routes for tests: a database, a Hono app in front of it, and clients that call this
 * app in the same process. A person's client sends its account id in the x-caller header, which
 * the middleware turns into the caller; without the header, the caller is null, as for a visitor.
 * The test that opens a fixture has to close it.
 */
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { Hono } from 'hono';
import WebSocket from 'ws';
import type { Caller, CloudEnv } from '../contract';
import { type DatabaseHandle, openDatabase } from '../db';
import { restRoutes } from './index';

/**
 * The account id tells the routes who is calling, whereas the profile id is the key of the
 * person's row in user_profiles.
 */
export interface Person {
  authUid: string;
  profileId: string;
  /** The hosted backend's published client, signed in as this user. */
  client: SupabaseClient;
}

export interface RestFixture {
  db: DatabaseHandle;
  visitor: SupabaseClient;
  person(name: string): Promise<Person>;
  /** A plain HTTP request, as this user or as a visitor. */
  request(path: string, init?: RequestInit, as?: Person): Promise<Response>;
  close(): Promise<void>;
}

/** Serves tables and procedures without the account service: a header names the caller. */
export async function openRest(): Promise<RestFixture> {
  const db = await openDatabase();
  const routes = new Hono<CloudEnv>();
  // Has to be registered before the routes, because Hono runs handlers in the order of
  // registration and the routes read the caller.
  routes.use(async (c, next) => {
    const authUid = c.req.header('x-caller');
    c.set('caller', authUid ? callerFor(authUid) : null);
    await next();
  });
  restRoutes(routes, db);

  const clientOf = (headers: Record<string, string>) =>
    createClient('http://services.test', 'key', {
      auth: { persistSession: false },
      global: { headers, fetch: async (input, init) => routes.request(input as string, init) },
      realtime: { transport: WebSocket as never },
    });

  return {
    db,
    visitor: clientOf({}),
    // One statement creates the account and its profile, so that neither exists without the other.
    // The email is derived from the lowercased name.
    async person(name) {
      const made = await db.one<{ authUid: string; profileId: string }>(
        `with account as (insert into auth.users (email) values (lower($1) || '@example.com') returning id)
          insert into user_profiles (auth_id, display_name) select id, $1 from account
          returning auth_id as "authUid", id as "profileId"`,
        [name],
      );
      return { ...made!, client: clientOf({ 'x-caller': made!.authUid }) };
    },
    // The caller's header comes last and so wins over one in the options. Headers must be a plain
    // object, since spreading a Headers instance copies no entries.
    request: async (path, init = {}, as) =>
      routes.request(`/rest/v1/${path}`, {
        ...init,
        headers: { ...init.headers, ...(as && { 'x-caller': as.authUid }) } as Record<string, string>,
      }),
    close: db.close,
  };
}

export const callerFor = (authUid: string): Caller => ({ authUid, email: null, profileId: null });
