import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Caller } from '../contract';
import type { World } from '../controls/worlds';
import type { DatabaseHandle } from '../db';
import { clientOf, isSameOrigin, originOf } from '../origin';
import { serveConnection } from './connection';
import { createJudge } from './judge';
import { subscriptionRegistry } from './subscription';

const path = '/realtime/v1/websocket';

/** For each browser and site. A page needs only one socket. */
const MAX_SOCKETS = 100;

const refuse = (stream: Duplex, status: string): void =>
  void stream.on('error', () => stream.destroy()).end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);

interface RealtimeOptions {
  callerOf(token: string): Promise<Caller | null>;
  isExpired(token: string, now: number): boolean;
  worldAt(origin: string): World;
  /** How long after its join a channel gets its first changes. */
  subscribingMs: number;
  /** For browser tests, whose pages have another origin. */
  allowAnyOrigin?: boolean;
}

/** Pushes row changes to the sockets that subscribed to them. Returns a cleanup function. */
export function serveRealtime(
  server: Server,
  db: DatabaseHandle,
  { callerOf, isExpired, worldAt, subscribingMs, allowAnyOrigin = false }: RealtimeOptions,
): () => void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 1_000_000 });
  const connections = new Set<ReturnType<typeof serveConnection>>();
  const socketCounts = new Map<string, number>();
  const { subscribe, mayRead } = subscriptionRegistry(db);
  let delivery = Promise.resolve();

  const count = (client: string, step: number) => {
    const sockets = (socketCounts.get(client) ?? 0) + step;
    if (sockets > 0) socketCounts.set(client, sockets);
    else socketCounts.delete(client);
  };

  const upgrade = (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    if (request.url?.split('?')[0] !== path) {
      // An error on an unhandled socket would end the process.
      if (server.listenerCount('upgrade') === 1) stream.destroy();
      return;
    }
    const origin = originOf(request.headers.host);
    if (!origin || !(allowAnyOrigin || isSameOrigin(request.headers.origin, origin))) {
      return refuse(stream, '403 Forbidden');
    }
    const client = clientOf(request);
    if ((socketCounts.get(client) ?? 0) >= MAX_SOCKETS) return refuse(stream, '429 Too Many Requests');
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const world = worldAt(origin);
      const notify = serveConnection(socket, { world, subscribe, subscribingMs, isExpired });
      connections.add(notify);
      count(client, 1);
      socket.on('close', () => {
        connections.delete(notify);
        count(client, -1);
      });
      socket.on('error', () => socket.terminate());
    });
  };
  server.on('upgrade', upgrade);

  // Changes are processed one after the other, so that they arrive in order.
  const stopListening = db.onChange((change) => {
    delivery = delivery
      .then(async () => {
        const judge = createJudge(change, callerOf, mayRead);
        await Promise.all([...connections].map((notify) => notify(change, judge)));
      })
      .catch((error) => console.error('[realtime]', error));
  });

  return () => {
    stopListening();
    server.off('upgrade', upgrade);
    for (const socket of sockets.clients) socket.terminate();
    sockets.close();
  };
}
