import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { PGlite } from '@electric-sql/pglite';
import { applySchema, digestOf, type SchemaFile } from './schema';

const cache = fileURLToPath(new URL('../../.cache/', import.meta.url));

/** The data directory of a database with all tables and no rows. Cached, since building it takes seconds. */
export async function schemaSnapshot(files: SchemaFile[]): Promise<Blob> {
  const name = `database-${digestOf(files.map((file) => file.digest).join()).slice(0, 16)}.tar`;
  const cached = await readFile(cache + name).catch(() => null);
  if (cached) return new Blob([cached]);

  const pg = await PGlite.create({ initDbStartParams: ['--wal-segsize=1'] });
  try {
    await applySchema(pg, files);
    await dropTemplates(pg);
    const data = await pg.dumpDataDir('none');
    // Another process may delete the file meanwhile; the next start then rebuilds it.
    await store(name, data).catch(() => {});
    return data;
  } finally {
    await pg.close();
  }
}

/** The templates are never used again, and make up half of the files to unpack. */
async function dropTemplates(pg: PGlite) {
  for (const template of ['template0', 'template1']) {
    await pg.exec(`alter database ${template} is_template false`);
    await pg.exec(`drop database ${template}`);
  }
  await pg.exec('checkpoint');
}

async function store(name: string, data: Blob) {
  await mkdir(cache, { recursive: true });
  // Renamed once it is complete, so that readers never see a partial file.
  const draft = `${cache}${name}.${process.pid}`;
  await writeFile(draft, new Uint8Array(await data.arrayBuffer()));
  await rename(draft, cache + name);
  // Snapshots of older schemas only take up space.
  const others = (await readdir(cache)).filter(
    (other) => /^database-/.test(other) && !other.startsWith(name),
  );
  await Promise.all(others.map((other) => rm(cache + other, { force: true })));
}
