import { DataInUse } from './dataLock';
import { OutdatedData } from './db/schema';
import { LOCAL_SITE_DIR } from './origin';
import { startCloud } from './server';

/** The services with the built app, for people; tests start their own. */
const port = Number(process.env.PORT || 5180);
try {
  const cloud = await startCloud({
    port,
    dataDir: '.data',
    fresh: process.argv.includes('--fresh'),
    siteDir: LOCAL_SITE_DIR,
    say: (line) => console.info(line),
  });
  console.info(`VESARO: ${cloud.origin}`);
  const stop = () => cloud.close().then(() => process.exit());
  process.once('SIGINT', stop);
  process.once('SIGTERM', stop);
} catch (error) {
  console.error(reasonOf(error));
  process.exitCode = 1;
}

function reasonOf(error: unknown): unknown {
  if (error instanceof OutdatedData) return `${error.message} (npm start -- --fresh).`;
  if (error instanceof DataInUse) return `${error.message}.`;
  const isTaken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE';
  return isTaken ? `Port ${port} is taken: set another one with PORT.` : error;
}
