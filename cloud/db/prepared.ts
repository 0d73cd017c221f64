import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { PGlite } from '@electric-sql/pglite';
import { applySchema, digestOf, type SchemaFile } from './schema';

const cache = fileURLToPath(new URL('../../.cache/', import.meta.url));

/**
 * The files of a database that has all tables and no rows yet. Making them takes seconds, so they are kept
 * for the next start; tests open many databases.
 */
export async function schemaSnapshot(files: SchemaFile[]): Promise<Blob> {
  const name = `database-${digestOf(files.map((file) => file.digest).join()).slice(0, 16)}.tar`;
  const kept = await readFile(cache + name).catch(() => null);
  if (kept) return new Blob([kept]);

  const pg = await PGlite.create();
  try {
    await applySchema(pg, files);
    const data = await pg.dumpDataDir('none');
    // Another process may be clearing this one's copy away; then the next start makes it anew.
    await keep(name, data).catch(() => {});
    return data;
  } finally {
    await pg.close();
  }
}

async function keep(name: string, data: Blob) {
  await mkdir(cache, { recursive: true });
  // Readers find a whole file or none.
  const draft = `${cache}${name}.${process.pid}`;
  await writeFile(draft, new Uint8Array(await data.arrayBuffer()));
  await rename(draft, cache + name);
  // Each copy takes 40 MB, and those of older tables are of no use any more.
  const others = (await readdir(cache)).filter(
    (other) => /^database-/.test(other) && !other.startsWith(name),
  );
  await Promise.all(others.map((other) => rm(cache + other, { force: true })));
}
