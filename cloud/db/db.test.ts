import { PGlite } from '@electric-sql/pglite';
import { expect, it } from 'vitest';
import { openDatabase } from './index';
import { applySchema, digestOf, OutdatedDataError, schemaFiles } from './schema';
import { schemaSnapshot } from './snapshot';

const file = (name: string, sql: string) => ({ name, sql, digest: digestOf(sql) });

it('adds new tables to stored data, and refuses data with changed tables', async () => {
  const pg = await PGlite.create({ loadDataDir: await schemaSnapshot(await schemaFiles()) });
  const first = file('1.sql', 'create table a (id int); insert into a values (1)');
  await applySchema(pg, [first]);
  await applySchema(pg, [first, file('2.sql', 'create table b (id int)')]);
  expect((await pg.query('select a.id from a left join b using (id)')).rows).toEqual([{ id: 1 }]);
  await expect(applySchema(pg, [file('1.sql', 'create table a (id text)')])).rejects.toThrow(
    OutdatedDataError,
  );
  await pg.close();
});

it('undoes a failed transaction, and says so when one is bypassed', async () => {
  const db = await openDatabase();
  const buckets = () => db.query("select 1 from storage.buckets where id = 'new'");
  const failing = db.transaction(async (rows) => {
    await rows.query("insert into storage.buckets (id) values ('new')");
    await buckets();
  });
  await expect(failing).rejects.toThrow('Inside a transaction');
  expect(await buckets()).toEqual([]);
  await db.close();
});
