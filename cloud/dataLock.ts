import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';

/** Another run of the services uses the same data. */
export class DataInUseError extends Error {}

/**
 * Two runs would corrupt the database, so each run locks its folder. Returns the function that unlocks it.
 */
export async function lockData(dataDir: string, port: number): Promise<() => Promise<void>> {
  const file = join(dataDir, 'in-use');
  await mkdir(dataDir, { recursive: true });
  const [processId = 0, ownerPort = 0] = (await readFile(file, 'utf8').catch(() => ''))
    .split(' ')
    .map(Number);
  // A killed run leaves its file behind, and another process may have got its process ID since.
  if (ownerPort !== port && isRunning(processId) && (await answers(ownerPort))) {
    throw new DataInUseError(
      `The data in ${dataDir} are in use by process ${processId}: stop that one first`,
    );
  }
  await rm(file, { force: true });
  try {
    await writeFile(file, `${process.pid} ${port}`, { flag: 'wx' });
  } catch (error) {
    // Another process took the lock meanwhile.
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return lockData(dataDir, port);
    throw error;
  }
  return () => rm(file, { force: true });
}

function isRunning(processId: number): boolean {
  if (!processId) return false;
  try {
    process.kill(processId, 0);
    return true;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM';
  }
}

/** Every run listens on its port before it opens its data, and until it has closed them. */
function answers(port: number): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(port, '127.0.0.1');
    const settle = (isOpen: boolean) => {
      socket.destroy();
      resolve(isOpen);
    };
    socket.once('connect', () => settle(true));
    socket.once('error', () => settle(false));
  });
}
