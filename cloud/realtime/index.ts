import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Caller } from '../contract';
import type { DatabaseHandle, RowChange } from '../db';
import { serveConnection } from './connection';
import { subscriptionRegistry } from './subscription';

const path = '/realtime/v1/websocket';

/** Tells sockets of the changed rows that they watch. Returns the way to stop. */
export function serveRealtime(
  server: Server,
  db: DatabaseHandle,
  callerOf: (token: string) => Promise<Caller | null>,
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
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const tell = serveConnection(socket, { subscribe, callerOf });
      connections.add(tell);
      socket.on('close', () => connections.delete(tell));
      socket.on('error', () => socket.terminate());
    });
  };
  server.on('upgrade', upgrade);

  // One change after the other, so that they arrive in their order.
  const stopListening = db.onChange((change) => {
    delivery = delivery
      .then(async () => void (await Promise.all([...connections].map((tell) => tell(change)))))
      .catch((error) => console.error('[realtime]', error));
  });

  return () => {
    stopListening();
    server.off('upgrade', upgrade);
    for (const socket of sockets.clients) socket.terminate();
    sockets.close();
  };
}
