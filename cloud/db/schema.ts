import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import type { PGlite } from '@electric-sql/pglite';

const folder = new URL('../schema/', import.meta.url);

export interface SchemaFile {
  name: string;
  sql: string;
  digest: string;
}

/** The stored data was created with tables that have changed since, so it can't be used any more. */
export class OutdatedDataError extends Error {}

export async function schemaFiles(): Promise<SchemaFile[]> {
  const names = (await readdir(folder)).filter((name) => name.endsWith('.sql')).sort();
  return Promise.all(
    names.map(async (name) => {
      const sql = await readFile(new URL(name, folder), 'utf8');
      return { name, sql, digest: digestOf(sql) };
    }),
  );
}

export const digestOf = (text: string) => createHash('sha256').update(text).digest('hex');

/** The hosted backend grants its roles all rights on everything new, so the schema files have to take them back. */
const HOSTED_DEFAULTS = ['tables', 'sequences', 'functions']
  .map((kind) => `alter default privileges in schema public grant all on ${kind} to anon, authenticated;`)
  .join('');

/** Runs each schema file once, so that stored data survives when a file is added. */
export async function applySchema(pg: PGlite, files: SchemaFile[]) {
  await pg.exec(`
    create schema if not exists setup;
    create table if not exists setup.applied (name text primary key, digest text not null)`);
  const { rows } = await pg.query<SchemaFile>('select name, digest from setup.applied');
  const applied = new Map(rows.map((row) => [row.name, row.digest]));

  for (const { name, sql, digest } of files) {
    const before = applied.get(name);
    if (before === digest) continue;
    if (before)
      throw new OutdatedDataError(`cloud/schema/${name} has changed since this data was made: start afresh`);
    const applying = pg.transaction(async (tx) => {
      await tx.exec(sql);
      // The first file creates the roles.
      if (name === files[0]!.name && applied.size === 0) await tx.exec(HOSTED_DEFAULTS);
      await tx.query('insert into setup.applied values ($1, $2)', [name, digest]);
    });
    await applying.catch((error) => {
      throw new Error(`cloud/schema/${name}: ${error.message}`, { cause: error });
    });
  }
}
