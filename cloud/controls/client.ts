import type { MusicCapabilityKey, MusicCapabilityState } from '@/services/music/model/capabilities';
import { LOCAL_ANON_KEY } from '../auth/anonKey';
import type { Mail } from '../auth/codes';
import type { Session } from '../contract';
import type { Fault, ReceivedCall } from './worlds';

export type { Fault, Mail, ReceivedCall };

export interface TestAccount {
  email: string | null;
  phone: string | null;
  password: string;
  displayName: string;
  session: Session;
  profileId: string;
}

/** An unused phone number. */
export const newPhoneNumber = (): string => `138${String(Math.random()).slice(2, 10)}`;

export type CloudWorld = ReturnType<typeof cloudWorld>;

/**
 * A test's own view of the local services. Faults, clock and recorded calls belong to one world; the data are
 * shared, so each test creates the accounts that it needs.
 */
export function cloudWorld(port: number, name = `t${crypto.randomUUID().slice(0, 8)}`) {
  const isPage = typeof document !== 'undefined';
  // Node.js may not resolve "<name>.localhost"; a header names the world there.
  const origin = `http://${isPage ? `${name}.localhost` : '127.0.0.1'}:${port}`;
  const headers: Record<string, string> = isPage ? {} : { 'x-cloud-world': name };

  async function call<Reply>(method: string, path: string, body?: object, token?: string): Promise<Reply> {
    const reply = await fetch(origin + path, {
      method,
      headers: {
        ...headers,
        'content-type': 'application/json',
        ...(token && { authorization: `Bearer ${token}` }),
      },
      body: body && JSON.stringify(body),
    });
    if (!reply.ok) throw new Error(`${method} ${path}: ${reply.status} ${await reply.text()}`);
    return JSON.parse((await reply.text()) || 'null') as Reply;
  }
  const ask = <Reply = unknown>(method: string, path: string, body?: object) =>
    call<Reply>(method, `/cloud-controls/${path}`, body);

  return {
    name,
    origin,
    /** Must be sent with every call of this world. */
    headers,
    addFault: (fault: Fault) => ask('POST', 'faults', fault),
    clearFaults: () => ask('DELETE', 'faults'),
    /** Releases held answers; later answers are no longer held, either. */
    letGo: () => ask('POST', 'let-go'),
    advanceClock: (advanceMs: number) => ask('POST', 'clock', { advanceMs }),
    /** Applies to tokens that are issued from now on. */
    shortenTokens: (lifetimeSeconds: number) => ask('POST', 'tokens', { lifetimeSeconds }),
    /** Switches a music tool off, or on again with "healthy". */
    setCapability: (key: MusicCapabilityKey, state: MusicCapabilityState) =>
      ask('POST', 'capabilities', { key, state }),
    /** The mails that the services "sent" to the address, oldest first. */
    mails: (to: string) => ask<Mail[]>('GET', `mail?to=${encodeURIComponent(to)}`),
    calls: () => ask<ReceivedCall[]>('GET', 'calls'),
    forgetCalls: () => ask('DELETE', 'calls'),
    /** A confirmed account with its profile, signed in. */
    createAccount: (
      options: Partial<Pick<TestAccount, 'email' | 'phone' | 'password' | 'displayName'>> = {},
    ) => ask<TestAccount>('POST', 'accounts', options),
    /** Gives the account the songs, stems, MVs and clips of `seed/vault.ts`, and more songs on request. */
    fillVault: ({ profileId }: TestAccount, extraSongs = 0) =>
      ask('POST', `accounts/${profileId}/vault`, { extraSongs }),
    /** Writes fields of the account's profile, as the app would. */
    async updateProfile({ profileId, session }: TestAccount, fields: object): Promise<void> {
      const reply = await fetch(`${origin}/rest/v1/user_profiles?id=eq.${profileId}`, {
        method: 'PATCH',
        headers: {
          ...headers,
          apikey: LOCAL_ANON_KEY,
          authorization: `Bearer ${session.access_token}`,
          'content-type': 'application/json',
        },
        body: JSON.stringify(fields),
      });
      if (!reply.ok) throw new Error(`profile: ${reply.status} ${await reply.text()}`);
    },
    membershipOf: ({ session }: TestAccount) =>
      call<{ points_balance: number; grid_used_units: number }>(
        'GET',
        '/api/membership/me',
        undefined,
        session.access_token,
      ),
    /** Calls the services as this user, from a separate device; rejects if the call is refused. */
    callAs: <Reply = unknown>({ session }: TestAccount, method: string, path: string, body?: object) =>
      call<Reply>(method, path, body, session.access_token),
  };
}
