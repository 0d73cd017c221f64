import { DataInUseError } from './dataLock';
import { OutdatedDataError } from './db/schema';
import { LOCAL_SITE_DIR } from './origin';
import { startCloud } from './server';

/**
 * Serves the services together with the built app; tests start their own. The site's build may still be
 * running.
 */
export async function serve(siteBuilt: Promise<unknown>): Promise<void> {
  const port = Number(process.env.PORT || 5180);
  try {
    const cloud = await startCloud({
      port,
      dataDir: '.data',
      fresh: process.argv.includes('--fresh'),
      siteDir: LOCAL_SITE_DIR,
      log: (line) => console.info(line),
    });
    const stop = () => cloud.close().then(() => process.exit());
    process.once('SIGINT', stop);
    process.once('SIGTERM', stop);
    await siteBuilt;
    console.info(`VESARO: ${cloud.origin}`);
  } catch (error) {
    console.error(startFailure(error, port));
    process.exitCode = 1;
  }
}

/** What to tell the user when the services fail to start; the error itself if it is unexpected. */
export function startFailure(error: unknown, port: number): unknown {
  if (error instanceof OutdatedDataError) return `${error.message} (npm start -- --fresh).`;
  if (error instanceof DataInUseError) return `${error.message}.`;
  const isTaken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE';
  return isTaken ? `Port ${port} is taken: set another one with PORT.` : error;
}
