import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import {
  createClient,
  type RealtimePostgresChangesPayload,
  type SupabaseClient,
} from '@supabase/supabase-js';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import WebSocket from 'ws';
import { callerFor, openRest, type Person, type RestFixture } from '../rest/fixture';
import { serveRealtime } from './index';

let rest: RestFixture;
let server: Server;
let stop: () => void;
let ada: Person;
let ben: Person;
let eve: Person;
const expired = new Set<string>();
const RENEWED = ' renewed';
const clients: SupabaseClient[] = [];

beforeAll(async () => {
  rest = await openRest();
  [ada, ben, eve] = [await rest.person('Ada'), await rest.person('Ben'), await rest.person('Eve')];
  server = createServer().listen(0, '127.0.0.1');
  await new Promise((resolve) => server.once('listening', resolve));
  stop = serveRealtime(server, rest.db, {
    callerOf: async (token) =>
      token === 'key' || expired.has(token) ? null : callerFor(token.replace(RENEWED, '')),
  });
});
afterEach(async () => {
  await Promise.all(clients.splice(0).map((client) => client.removeAllChannels()));
});
afterAll(async () => {
  stop();
  server.close();
  await rest.close();
});

type Change = RealtimePostgresChangesPayload<Record<string, unknown>>;

/** Collects the changes that reach this user's channel, from the moment it is open. */
async function watch(person: Person | null, wanted: { event: '*'; table: string; filter?: string }) {
  const { port } = server.address() as AddressInfo;
  const client = createClient(`http://127.0.0.1:${port}`, 'key', {
    auth: { persistSession: false },
    realtime: { transport: WebSocket as never },
  });
  await client.realtime.setAuth(person?.authUid ?? 'key');
  clients.push(client);
  const changes: Change[] = [];
  await new Promise<void>((resolve, reject) => {
    client
      .channel('rows')
      .on('postgres_changes', { schema: 'public', ...wanted }, (change: Change) => changes.push(change))
      .subscribe((status, error) =>
        status === 'SUBSCRIBED' ? resolve() : reject(error ?? new Error(status)),
      );
  });
  return changes;
}

async function thread(one: Person, other: Person) {
  const row = await rest.db.one<{ id: string }>('select direct_thread_between($1, $2) as id', [
    one.profileId,
    other.profileId,
  ]);
  return row!.id;
}

it('reports a message only to users who may read it and watch its thread', async () => {
  const [withBen, withEve] = [await thread(ada, ben), await thread(ada, eve)];
  const all = await watch(ada, { event: '*', table: 'chat_messages' });
  const ofBen = await watch(ada, { event: '*', table: 'chat_messages', filter: `thread_id=eq.${withBen}` });
  const eves = await watch(eve, { event: '*', table: 'chat_messages' });
  const visitors = await watch(null, { event: '*', table: 'chat_messages' });

  await ben.client.rpc('send_direct_message', {
    p_thread_id: withBen,
    p_message_type: 'text',
    p_body: 'from Ben',
  });
  await eve.client.rpc('send_direct_message', {
    p_thread_id: withEve,
    p_message_type: 'text',
    p_body: 'from Eve',
  });

  const bodies = (changes: Change[]) => changes.map((change) => (change.new as { body: string }).body);
  await vi.waitFor(() => expect([all.length, eves.length]).toEqual([2, 1]));
  expect([all, ofBen, eves, visitors].map(bodies)).toEqual([
    ['from Ben', 'from Eve'],
    ['from Ben'],
    ['from Eve'],
    [],
  ]);
  expect(all[0]).toMatchObject({
    eventType: 'INSERT',
    table: 'chat_messages',
    new: { sender_id: ben.profileId },
  });
});

it('reports changes and deletions, but not after the token has expired', async () => {
  await rest.db.query("select changes.publish('vault_text_notes')");
  const own = await watch(ada, { event: '*', table: 'vault_text_notes' });
  const others = await watch(ben, { event: '*', table: 'vault_text_notes' });
  const notes = ada.client.from('vault_text_notes');

  await notes.insert({ user_id: ada.profileId, body: 'one', content_hash: 'h', char_count: 3 });
  await notes.update({ body: 'two' }).eq('content_hash', 'h');
  await notes.delete().eq('content_hash', 'h');
  await vi.waitFor(() =>
    expect(own.map((change) => change.eventType)).toEqual(['INSERT', 'UPDATE', 'DELETE']),
  );
  expect(own[2]!.old).toMatchObject({ body: 'two' });

  expired.add(ada.authUid);
  const bens = { user_id: ben.profileId, body: 'three', content_hash: 'h', char_count: 5 };
  await notes.insert({ ...bens, user_id: ada.profileId });
  await ben.client.from('vault_text_notes').insert(bens);
  await vi.waitFor(() => expect(others).toHaveLength(1));
  expect(own).toHaveLength(3);

  await clients[0]!.realtime.setAuth(ada.authUid + RENEWED);
  await vi.waitFor(async () => {
    await notes.update({ body: 'four' }).eq('content_hash', 'h');
    expect(own.at(-1)).toMatchObject({ eventType: 'UPDATE' });
  });
});

it.each([
  ['a table that is not there', { table: 'pg_class' }],
  ['a filter that is none', { table: 'chat_messages', filter: 'thread_id' }],
  ['a value that can never match', { table: 'chat_messages', filter: 'thread_id=eq.5' }],
  ['a column that is not there', { table: 'chat_messages', filter: 'secret=eq.1' }],
])('refuses a channel for %s', async (_name, wanted) => {
  await expect(watch(ada, { event: '*', ...wanted })).rejects.toThrow();
});

it.each([
  [10, 'ok'],
  [11, 'error'],
])('answers a join with %i subscriptions "%s"', async (count, status) => {
  const { port } = server.address() as AddressInfo;
  const socket = new WebSocket(`ws://127.0.0.1:${port}/realtime/v1/websocket`);
  const postgres_changes = Array(count).fill({ event: '*', schema: 'public', table: 'chat_messages' });
  await once(socket, 'open');
  socket.send(JSON.stringify(['1', '1', 'realtime:rows', 'phx_join', { config: { postgres_changes } }]));
  const [reply] = await once(socket, 'message');
  socket.close();
  expect(JSON.parse(String(reply)).at(-1)).toMatchObject({ status });
});

it('closes the connection on an invalid message, however deeply nested', async () => {
  const deep = `${'['.repeat(50_000)}${']'.repeat(50_000)}`;
  for (const text of ['hello', `[null, ${deep}, "phoenix", "heartbeat", {}]`]) {
    const { port } = server.address() as AddressInfo;
    const socket = new WebSocket(`ws://127.0.0.1:${port}/realtime/v1/websocket`);
    socket.on('open', () => socket.send(text));
    expect(await new Promise((resolve) => socket.on('close', resolve))).toBe(1003);
  }
});
