import { createServer } from 'vite';
import { startFailure } from '../cloud/main';
import { servicePaths } from '../cloud/origin';
import { startCloud } from '../cloud/server';

const port = Number(process.env.PORT) || 5180;
const origin = `http://app.localhost:${port}`;
process.env.VESARO_DEV_ORIGIN = origin;

const cloud = await startCloud({ dataDir: '.data', log: console.info }).catch((error) => {
  console.error(startFailure(error, port));
  process.exit(1);
});
const site = await createServer({
  mode: 'local-services',
  server: {
    port,
    strictPort: true,
    host: '127.0.0.1',
    allowedHosts: ['.localhost'],
    proxy: Object.fromEntries(
      servicePaths.map((path) => [
        path,
        { target: `http://127.0.0.1:${cloud.port}`, ws: path === '/realtime' },
      ]),
    ),
  },
});
await site.listen();
console.info(`VESARO with hot reload: ${origin}`);

const stop = async () => {
  await site.close();
  await cloud.close();
  process.exit(0);
};
process.once('SIGINT', stop);
process.once('SIGTERM', stop);
