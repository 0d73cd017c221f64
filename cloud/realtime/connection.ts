import { setTimeout } from 'node:timers/promises';
import type { WebSocket } from 'ws';
import { z } from 'zod';
import { matchFault, type World } from '../controls/worlds';
import type { RowChange } from '../db';
import { parseInput } from '../input';
import { parseJson } from '../json';
import { type Judge, once } from './judge';
import type { ChangeFilter, Subscription } from './subscription';

interface Channel {
  joinRef: string | null;
  token: string;
  subscriptions: Subscription[];
  /** False until its changes arrive, which is later than the answer to the join. */
  isSubscribed: boolean;
}

interface ConnectionOptions {
  world: World;
  subscribe(wanted: ChangeFilter): Promise<Subscription>;
  subscribingMs: number;
  isExpired(token: string, now: number): boolean;
}

type Message = [joinRef: string | null, ref: string | null, topic: string, event: string, payload: unknown];

/** Every subscription costs queries when it is made and at each change. */
const MAX_SUBSCRIPTIONS_PER_CHANNEL = 10;
const MAX_CHANNELS = 100;

const changeFilter = z.object({
  event: z.string(),
  schema: z.string(),
  table: z.string().optional(),
  filter: z.string().optional(),
});
const joinConfig = z
  .object({
    postgres_changes: z
      .array(changeFilter)
      .max(MAX_SUBSCRIPTIONS_PER_CHANNEL, 'Too many subscriptions')
      .optional(),
  })
  .optional();

/** Serves the channels of one socket. Returns a function that notifies them of a change. */
export function serveConnection(
  socket: WebSocket,
  { world, subscribe, subscribingMs, isExpired }: ConnectionOptions,
) {
  const channels = new Map<string, Channel>();

  const send = (...message: Message) => socket.send(JSON.stringify(message));
  const sendStatus = (topic: string, extension: string, status: 'ok' | 'error', message: string) =>
    send(channels.get(topic)!.joinRef, null, topic, 'system', {
      extension,
      status,
      message,
      channel: topic.replace('realtime:', ''),
    });
  const hasExpired = (token: string) => isExpired(token, Date.now() + world.clockAheadMs);

  function close(topic: string) {
    const joinRef = channels.get(topic)?.joinRef ?? null;
    channels.delete(topic);
    send(joinRef, joinRef, topic, 'phx_close', {});
  }

  function shutDown(topic: string, reason: string) {
    sendStatus(topic, 'system', 'error', reason);
    close(topic);
  }

  async function startChanges(topic: string) {
    const channel = channels.get(topic)!;
    if (matchFault(world, 'JOIN', topic)?.held) await world.gate.opened;
    else await setTimeout(subscribingMs, null, { ref: false });
    if (channels.get(topic) !== channel) return;
    channel.isSubscribed = true;
    sendStatus(topic, 'postgres_changes', 'ok', 'Subscribed to PostgreSQL');
  }

  async function join(topic: string, joinRef: string | null, payload: Record<string, unknown>) {
    const token = textOf(payload.access_token);
    if (hasExpired(token)) throw new Error('InvalidJWTToken: Token has expired');
    const filters = parseInput(joinConfig, payload.config)?.postgres_changes ?? [];
    const known = new Map<string, Promise<Subscription>>();
    const subscriptions = await Promise.all(
      filters.map((filter) => once(known, JSON.stringify(filter), () => subscribe(filter))),
    );
    if (channels.size >= MAX_CHANNELS && !channels.has(topic)) throw new Error('Too many channels');
    channels.set(topic, { joinRef, token, subscriptions, isSubscribed: false });
    return { postgres_changes: subscriptions.map(({ id, wanted }) => ({ id, ...wanted })) };
  }

  async function receive([joinRef, ref, topic, event, payload]: Message) {
    const reply = (status: 'ok' | 'error', response: unknown) =>
      send(joinRef, ref, topic, 'phx_reply', { status, response });
    const given = (payload ?? {}) as Record<string, unknown>;

    if (event === 'phx_join') {
      try {
        reply('ok', await join(topic, joinRef, given));
        void startChanges(topic);
      } catch (error) {
        reply('error', { reason: (error as Error).message });
      }
    } else if (event === 'access_token') {
      const channel = channels.get(topic);
      const token = textOf(given.access_token);
      if (!channel || token === channel.token) return;
      channel.token = token;
      // The service subscribes again with each new token, and says so again.
      void startChanges(topic);
    } else if (event === 'phx_leave') {
      reply('ok', {});
      close(topic);
    } else if (event === 'heartbeat') {
      reply('ok', {});
    }
  }

  // Messages are handled in order: a channel may be left while it is still being joined.
  let received = Promise.resolve();
  socket.on('message', (data, isBinary) => {
    const message = isBinary ? null : readMessage(String(data));
    if (message) received = received.then(() => receive(message));
    else socket.close(1003, 'Not a message');
  });

  return async function notify(change: RowChange, concerns: Judge) {
    for (const [topic, { joinRef, token, subscriptions, isSubscribed }] of channels) {
      if (hasExpired(token)) {
        shutDown(topic, 'Token has expired');
        continue;
      }
      if (!isSubscribed) continue;
      const ids: number[] = [];
      for (const subscription of subscriptions) {
        if (await concerns(subscription, token)) ids.push(subscription.id);
      }
      if (!ids.length || !channels.has(topic)) continue;
      if (matchFault(world, 'CHANGE', topic)?.cut) {
        shutDown(topic, 'Realtime was unable to connect to the project database');
      } else send(joinRef, null, topic, 'postgres_changes', { ids, data: dataOf(change) });
    }
  };
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

function readMessage(text: string): Message | null {
  const message = parseJson(text);
  return Array.isArray(message) && message.length === 5 ? (message as Message) : null;
}

const dataOf = (change: RowChange) => ({
  schema: 'public',
  table: change.table,
  type: change.kind,
  commit_timestamp: change.changedAt,
  // The values are already JSON, so the client has no types to convert.
  columns: [],
  record: change.newRow ?? {},
  // Readers of the new row may not have been allowed to see the old one.
  old_record: (change.kind === 'DELETE' && change.oldRow) || {},
  errors: null,
});
