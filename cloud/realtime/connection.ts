import type { WebSocket } from 'ws';
import { z } from 'zod';
import type { RowChange } from '../db';
import { parseInput } from '../input';
import { parseJson } from '../json';
import { type Judge, once } from './judge';
import type { ChangeFilter, Subscription } from './subscription';

interface Channel {
  joinRef: string | null;
  token: string;
  subscriptions: Subscription[];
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
  subscribe: (wanted: ChangeFilter) => Promise<Subscription>,
) {
  const channels = new Map<string, Channel>();

  const send = (...message: Message) => socket.send(JSON.stringify(message));

  async function join(topic: string, joinRef: string | null, payload: Record<string, unknown>) {
    const filters = parseInput(joinConfig, payload.config)?.postgres_changes ?? [];
    const known = new Map<string, Promise<Subscription>>();
    const subscriptions = await Promise.all(
      filters.map((filter) => once(known, JSON.stringify(filter), () => subscribe(filter))),
    );
    if (channels.size >= MAX_CHANNELS && !channels.has(topic)) throw new Error('Too many channels');
    channels.set(topic, { joinRef, token: textOf(payload.access_token), subscriptions });
    return { postgres_changes: subscriptions.map(({ id, wanted }) => ({ id, ...wanted })) };
  }

  async function receive([joinRef, ref, topic, event, payload]: Message) {
    const reply = (status: 'ok' | 'error', response: unknown) =>
      send(joinRef, ref, topic, 'phx_reply', { status, response });
    const given = (payload ?? {}) as Record<string, unknown>;

    if (event === 'phx_join') {
      try {
        reply('ok', await join(topic, joinRef, given));
      } catch (error) {
        reply('error', { reason: (error as Error).message });
      }
    } else if (event === 'access_token') {
      const channel = channels.get(topic);
      if (channel) channel.token = textOf(given.access_token);
    } else if (event === 'phx_leave') {
      channels.delete(topic);
      reply('ok', {});
      send(joinRef, ref, topic, 'phx_close', {});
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
    for (const [topic, { joinRef, token, subscriptions }] of channels) {
      const ids: number[] = [];
      for (const subscription of subscriptions) {
        if (await concerns(subscription, token)) ids.push(subscription.id);
      }
      if (ids.length && channels.has(topic))
        send(joinRef, null, topic, 'postgres_changes', { ids, data: dataOf(change) });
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
