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
import { createWorlds, letGo } from '../controls/worlds';
import { callerFor, openRest, type Person, type RestFixture } from '../rest/fixture';
import { serveRealtime } from './index';

let rest: RestFixture;
let server: Server;
let stop: () => void;
let ada: Person;
let ben: Person;
let eve: Person;
const expired = new Set<string>();
const world = createWorlds()('test');
const clients: SupabaseClient[] = [];

beforeAll(async () => {
  rest = await openRest();
  await rest.db.query("select changes.publish('vault_text_notes')");
  [ada, ben, eve] = [await rest.person('Ada'), await rest.person('Ben'), await rest.person('Eve')];
  server = createServer().listen(0, '127.0.0.1');
  await new Promise((resolve) => server.once('listening', resolve));
  stop = serveRealtime(server, rest.db, {
    callerOf: async (token) => (token === 'key' ? null : callerFor(token)),
    isExpired: (token) => expired.has(token),
    worldAt: () => world,
    subscribingMs: 0,
  });
});
afterEach(async () => {
  world.faults = [];
  letGo(world);
  await Promise.all(clients.splice(0).map((client) => client.removeAllChannels()));
});
afterAll(async () => {
  stop();
  server.close();
  await rest.close();
});

type Change = RealtimePostgresChangesPayload<Record<string, unknown>>;

interface Watched {
  event: '*';
  table: string;
  filter?: string;
}

/** Opens a channel that collects the changes and the other events that reach this user. */
async function open(person: Person | null, wanted: Watched) {
  const { port } = server.address() as AddressInfo;
  const client = createClient(`http://127.0.0.1:${port}`, 'key', {
    auth: { persistSession: false },
    realtime: { transport: WebSocket as never },
  });
  await client.realtime.setAuth(person?.authUid ?? 'key');
  clients.push(client);
  const changes: Change[] = [];
  const events: string[] = [];
  await new Promise<void>((resolve, reject) => {
    client
      .channel('rows')
      .on('postgres_changes', { schema: 'public', ...wanted }, (change: Change) => changes.push(change))
      .on('system', {}, ({ extension, status }) => events.push(`${extension} ${status}`))
      .subscribe((status, error) => {
        events.push(status);
        if (status === 'SUBSCRIBED') resolve();
        else reject(error ?? new Error(status));
      });
  });
  return { changes, events };
}

/** The changes from the moment when they begin to arrive. */
async function watch(person: Person | null, wanted: Watched): Promise<Change[]> {
  const { changes, events } = await open(person, wanted);
  await vi.waitFor(() => expect(events).toContain('postgres_changes ok'));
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

const note = (person: Person, body: string) => ({
  user_id: person.profileId,
  body,
  content_hash: body,
  char_count: body.length,
});

it('reports changes and deletions', async () => {
  const own = await watch(ada, { event: '*', table: 'vault_text_notes' });
  const others = await watch(ben, { event: '*', table: 'vault_text_notes' });
  const notes = ada.client.from('vault_text_notes');

  await notes.insert(note(ada, 'one'));
  await notes.update({ body: 'two' }).eq('content_hash', 'one');
  await notes.delete().eq('content_hash', 'one');
  await vi.waitFor(() =>
    expect(own.map((change) => change.eventType)).toEqual(['INSERT', 'UPDATE', 'DELETE']),
  );
  expect(own[2]!.old).toMatchObject({ body: 'two' });
  expect(others).toEqual([]);
});

it('accepts a channel before its changes arrive, and says when they do', async () => {
  world.faults = [{ method: 'JOIN', path: 'realtime:rows', times: 1, held: true }];
  const early = await open(ada, { event: '*', table: 'vault_text_notes' });
  const ready = await watch(ada, { event: '*', table: 'vault_text_notes' });
  const write = (body: string) => ada.client.from('vault_text_notes').insert(note(ada, body));
  await write('missed');
  await vi.waitFor(() => expect(ready).toHaveLength(1));

  letGo(world);
  await vi.waitFor(() => expect(early.events).toEqual(['SUBSCRIBED', 'postgres_changes ok']));
  await write('seen');
  await vi.waitFor(() => expect(early.changes).toMatchObject([{ new: { body: 'seen' } }]));
});

it.each([
  ['its token has expired', () => expired.add(ada.authUid)],
  [
    'the database fails',
    () => world.faults.push({ method: 'CHANGE', path: 'realtime:rows', times: 1, cut: true }),
  ],
])('closes a channel when %s', async (_reason, fail) => {
  const { changes, events } = await open(ada, { event: '*', table: 'vault_text_notes' });
  await vi.waitFor(() => expect(events).toContain('postgres_changes ok'));
  fail();
  await ada.client.from('vault_text_notes').insert(note(ada, crypto.randomUUID()));
  await vi.waitFor(() => expect(events.slice(2)).toEqual(['system error', 'CLOSED']));
  expect(changes).toEqual([]);
  if (expired.size)
    await expect(open(ada, { event: '*', table: 'vault_text_notes' })).rejects.toThrow('expired');
  expired.clear();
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
