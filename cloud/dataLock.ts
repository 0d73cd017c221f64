import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** Another run of the services works on the same data. */
export class DataInUse extends Error {}

/** Two processes would ruin the database, so each folder belongs to one; returns the way to free it. */
export async function lockData(dataDir: string): Promise<() => Promise<void>> {
  const file = join(dataDir, 'process-id');
  await mkdir(dataDir, { recursive: true });
  const holder = Number(await readFile(file, 'utf8').catch(() => 0));
  if (holder && holder !== process.pid && isRunning(holder)) {
    throw new DataInUse(`The data in ${dataDir} are in use by process ${holder}: stop that one first`);
  }
  await writeFile(file, String(process.pid));
  return () => rm(file, { force: true });
}

function isRunning(processId: number): boolean {
  try {
    process.kill(processId, 0);
    return true;
  } catch {
    return false;
  }
}
