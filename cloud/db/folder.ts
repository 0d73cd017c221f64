import { existsSync } from 'node:fs';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Marks a folder whose database is still being created: an interrupted one is unusable. */
const unfinished = (folder: string) => `${folder}.unfinished`;

export const isInitialized = (folder: string): boolean =>
  existsSync(join(folder, 'PG_VERSION')) && !existsSync(unfinished(folder));

/** Creates a database in the folder, in place of any existing one. */
export async function initializeFolder<Made>(folder: string, make: () => Promise<Made>): Promise<Made> {
  await mkdir(dirname(folder), { recursive: true });
  await writeFile(unfinished(folder), '');
  await rm(folder, { recursive: true, force: true });
  const made = await make();
  await rm(unfinished(folder));
  return made;
}
