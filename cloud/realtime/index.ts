import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Caller } from '../contract';
import type { DatabaseHandle, RowChange } from '../db';
import { isSameOrigin, originOf } from '../origin';
import { serveConnection } from './connection';
import { subscriptionRegistry } from './subscription';

const path = '/realtime/v1/websocket';

interface RealtimeOptions {
  callerOf(token: string): Promise<Caller | null>;
  /** For browser tests, whose pages have another origin. */
  allowAnyOrigin?: boolean;
}

/** Pushes row changes to the sockets that subscribed to them. Returns a cleanup function. */
export function serveRealtime(
  server: Server,
  db: DatabaseHandle,
  { callerOf, allowAnyOrigin = false }: RealtimeOptions,
): () => void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 1_000_000 });
  const connections = new Set<(change: RowChange) => Promise<void>>();
  const subscribe = subscriptionRegistry(db);
  let delivery = Promise.resolve();

  const upgrade = (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    if (request.url?.split('?')[0] !== path) {
      // Left open, a socket that nobody serves could fail unheard and end the process.
      if (server.listenerCount('upgrade') === 1) stream.destroy();
      return;
    }
    const origin = originOf(request.headers.host);
    if (!origin || !(allowAnyOrigin || isSameOrigin(request.headers.origin, origin))) {
      stream.on('error', () => stream.destroy()).end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const notify = serveConnection(socket, { subscribe, callerOf });
      connections.add(notify);
      socket.on('close', () => connections.delete(notify));
      socket.on('error', () => socket.terminate());
    });
  };
  server.on('upgrade', upgrade);

  // One change after the other, so that they arrive in their order.
  const stopListening = db.onChange((change) => {
    delivery = delivery
      .then(async () => void (await Promise.all([...connections].map((notify) => notify(change)))))
      .catch((error) => console.error('[realtime]', error));
  });

  return () => {
    stopListening();
    server.off('upgrade', upgrade);
    for (const socket of sockets.clients) socket.terminate();
    sockets.close();
  };
}
