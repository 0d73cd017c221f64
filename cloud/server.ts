import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { lockData } from './dataLock';
import { serveRealtime } from './realtime';
import { openServices, type ServiceOptions, type Services } from './services';

export interface CloudOptions extends ServiceOptions {
  /** 0 chooses a free port. */
  port?: number;
}

export interface RunningCloud {
  port: number;
  origin: string;
  db: Services['db'];
  close(): Promise<void>;
}

/** The hosted backend takes one to three seconds. */
const SUBSCRIBING_MS = 2000;

/** Serves the own API, the hosted backend and the app on one local port. */
export async function startCloud(options: CloudOptions = {}): Promise<RunningCloud> {
  let setServices!: (services: Services) => void;
  const opened = new Promise<Services>((resolve) => {
    setServices = resolve;
  });
  const server = createAdaptorServer({
    fetch: async (request, env) => (await opened).routes.fetch(request, env),
  }) as Server;
  // Idle connections stay open: a request that arrives just as the server closes one would get no answer.
  server.keepAliveTimeout = 0;
  // If the services are already running, this fails before the data is touched.
  await listen(server, options.port ?? 0);

  let unlock = async () => {};
  let services: Services | null = null;
  let stopRealtime = () => {};
  const close = async () => {
    stopRealtime();
    server.closeAllConnections();
    await services?.close();
    await unlock();
    // The port shows other runs that the data is in use, so it is released last.
    const closed = new Promise((resolve) => server.close(resolve));
    server.closeAllConnections();
    await closed;
  };

  const { port } = server.address() as AddressInfo;
  try {
    if (options.dataDir) unlock = await lockData(options.dataDir, port);
    services = await openServices(options);
    stopRealtime = serveRealtime(server, services.db, {
      ...services,
      subscribingMs: options.controls ? 0 : SUBSCRIBING_MS,
      allowAnyOrigin: options.controls,
    });
    setServices(services);
  } catch (error) {
    await close();
    throw error;
  }
  return { port, origin: `http://app.localhost:${port}`, db: services.db, close };
}

function listen(server: Server, port: number): Promise<void> {
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
}
