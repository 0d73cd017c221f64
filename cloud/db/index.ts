import { AsyncLocalStorage, AsyncResource } from 'node:async_hooks';
import { PGlite, type Transaction, types } from '@electric-sql/pglite';
import type { Caller, Database, Queries } from '../contract';
import { type RowChange, watchChanges } from './changes';
import { initializeFolder, isInitialized } from './folder';
import { applySchema, type SchemaFile, schemaFiles } from './schema';
import { schemaSnapshot } from './snapshot';

export type { RowChange } from './changes';

export interface DatabaseHandle extends Database {
  close(): Promise<void>;
  /** Reports each committed change of a published table; returns a cleanup function. */
  onChange(listener: (change: RowChange) => void): () => void;
  /** Reports the committed notifications of a channel until the database is closed. */
  listen(channel: string, listener: (payload: string) => void): Promise<unknown>;
}

// The library's own conversion of binary values works byte by byte, which takes seconds for a song.
const parsers = {
  [types.NUMERIC]: Number,
  [types.BYTEA]: (hex: string) => new Uint8Array(Buffer.from(hex.slice(2), 'hex')),
};
const serializers = { [types.BYTEA]: (bytes: Uint8Array) => `\\x${Buffer.from(bytes).toString('hex')}` };

/** Opens the database stored in `dataDir`, or a new one in memory; `fresh` discards the stored data. */
export async function openDatabase(
  options: { dataDir?: string; fresh?: boolean } = {},
): Promise<DatabaseHandle> {
  const files = await schemaFiles();
  const pg = await openData(files, options.dataDir, options.fresh);
  try {
    await applySchema(pg, files);
    return handleOf(pg, await watchChanges(pg));
  } catch (error) {
    await pg.close();
    throw error;
  }
}

/** Every new database starts from the snapshot, which takes a second instead of six. */
async function openData(files: SchemaFile[], dataDir?: string, fresh = false): Promise<PGlite> {
  const begin = async () =>
    PGlite.create({ parsers, serializers, dataDir, loadDataDir: await schemaSnapshot(files) });
  if (!dataDir) return begin();
  return isInitialized(dataDir) && !fresh
    ? PGlite.create({ parsers, serializers, dataDir })
    : initializeFolder(dataDir, begin);
}

function handleOf(pg: PGlite, changes: Awaited<ReturnType<typeof watchChanges>>): DatabaseHandle {
  // There is only one connection: a query that bypasses the running transaction from within would wait
  // forever.
  const inTransaction = new AsyncLocalStorage<true>();
  const outside = () => {
    if (inTransaction.getStore()) throw new Error('Inside a transaction, use the rows that it hands over');
  };
  const transaction = <Result>(work: (rows: Queries) => Promise<Result>) => {
    outside();
    return pg.transaction((tx) => inTransaction.run(true, () => work(queriesOf(tx))));
  };
  const direct = queriesOf(pg, outside);

  return {
    ...direct,
    transaction,
    as: (caller, work) =>
      transaction(async (rows) => {
        await takeRole(rows, caller);
        return work(rows);
      }),
    onChange: changes.listen,
    // Notifications arrive in the async context of their transaction, which the listeners must not inherit.
    listen: (channel, listener) => pg.listen(channel, AsyncResource.bind(listener)),
    async close() {
      await changes.stop();
      await pg.close();
    },
  };
}

function queriesOf(source: Pick<PGlite | Transaction, 'query'>, check = () => {}): Queries {
  const query = async <Row>(sql: string, params: unknown[] = []) => {
    check();
    return (await source.query<Row>(sql, params)).rows;
  };
  return {
    query,
    one: async <Row>(sql: string, params?: unknown[]) => (await query<Row>(sql, params))[0] ?? null,
  };
}

async function takeRole(rows: Queries, caller: Caller | null) {
  const role = caller ? 'authenticated' : 'anon';
  const claims = { role, sub: caller?.authUid, email: caller?.email };
  await rows.query("select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)", [
    role,
    JSON.stringify(claims),
  ]);
}
