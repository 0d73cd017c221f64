/*
 * Builds insert, update and delete statements and runs them. New values travel as a single JSON
 * parameter, which Postgres unpacks into the column types of the table. All three kinds end in
 * `runWrite`, which either executes the write alone or puts it in a `with` clause and has
 * `runSelection` shape the written rows. Both steps share one Statement, so parameters and aliases
 * keep counting on from the write to the selection.
 */
import type { Queries } from '../contract';
import type { Relation } from './catalogue';
import type { Selection } from './request';
import { badRequest, RestError } from './restError';
import { type QueryResult, type ResultOptions, runSelection } from './run';
import { columnType, quoted, quotedList, type Statement, tableName } from './statement';

export type Row = Record<string, unknown>;

/** Options of a write. */
export interface WriteOptions extends ResultOptions {
  returnRows: boolean;
  duplicates: 'refuse' | 'merge' | 'ignore';
  /** The columns that identify a duplicate; null for the primary key. */
  conflictColumns: string[] | null;
}

const nothing: QueryResult = { body: '[]', count: 0, total: null };

export async function insertRows(
  db: Queries,
  statement: Statement,
  selection: Selection,
  relation: Relation,
  rows: Row[],
  options: WriteOptions,
): Promise<QueryResult> {
  if (!rows.length) return nothing;
  // The columns are the union over all rows, and a row that lacks one gets null there: `{a: 1}`
  // and `{b: 2}` are inserted as (1, null) and (null, 2).
  const names = columnsOf(rows, relation);
  const given = statement.value(JSON.stringify(rows), 'jsonb');
  const write = `insert into ${tableName(relation)} (${quotedList(names)})
    select ${quotedList(names)} from jsonb_populate_recordset(null::${tableName(relation)}, ${given})
    ${duplicateRule(relation, names, options)}`;
  // The insert has no alias, so "returning" refers to the table by its name.
  return runWrite(db, statement, selection, relation, write, tableName(relation), options);
}

export async function updateRows(
  db: Queries,
  statement: Statement,
  selection: Selection,
  relation: Relation,
  patch: Row,
  options: WriteOptions,
): Promise<QueryResult> {
  // An empty patch changes nothing, and `columnsOf` would reject it.
  if (!Object.keys(patch).length) return nothing;
  const names = columnsOf([patch], relation);
  const alias = statement.alias();
  const given = statement.value(JSON.stringify(patch), 'jsonb');
  // Only the columns named in the patch are set. The rest of the populated record is null and must
  // not be copied.
  const write = `update ${tableName(relation)} as ${alias} set (${quotedList(names)}) =
    (select ${quotedList(names)} from jsonb_populate_record(null::${tableName(relation)}, ${given}))
    ${statement.where(selection, relation, alias)}`;
  return runWrite(db, statement, selection, relation, write, alias, options);
}

export async function deleteRows(
  db: Queries,
  statement: Statement,
  selection: Selection,
  relation: Relation,
  options: WriteOptions,
): Promise<QueryResult> {
  const alias = statement.alias();
  // Inner embeds narrow the deletion too, since `where` adds a test for each.
  const write = `delete from ${tableName(relation)} as ${alias} ${statement.where(selection, relation, alias)}`;
  return runWrite(db, statement, selection, relation, write, alias, options);
}

async function runWrite(
  db: Queries,
  statement: Statement,
  selection: Selection,
  relation: Relation,
  write: string,
  written: string,
  options: WriteOptions,
): Promise<QueryResult> {
  if (!options.returnRows) {
    // Without "returning", callers can also write rows that they may not read.
    await db.query(write, statement.values);
    // The count is a fixed 0 here and does not tell how many rows were written.
    return { body: null, count: 0, total: null };
  }
  // The conditions selected the rows to write, which may no longer match them afterwards.
  const all = { ...selection, conditions: [] };
  // Order, limit and offset of the selection apply to the returned rows only, not to the choice of
  // rows to write. Duplicates that were ignored are not among them, because "returning" skips
  // them.
  const prelude = `with written as (${write} returning ${written}.*)`;
  return runSelection(db, statement, all, relation, 'written', options, prelude);
}

function columnsOf(rows: Row[], relation: Relation): string[] {
  const names = [...new Set(rows.flatMap((row) => Object.keys(row)))];
  for (const name of names) {
    if (relation.columns.has(name)) continue;
    const message = `Could not find the '${name}' column of '${relation.name}' in the schema cache`;
    throw new RestError(400, 'PGRST204', message);
  }
  // Reached by an insert of empty objects only, as `updateRows` returns earlier for an empty
  // patch.
  if (!names.length) throw badRequest('A new row needs at least one column');
  return names;
}

function duplicateRule(relation: Relation, names: string[], options: WriteOptions): string {
  if (options.duplicates === 'refuse') return '';
  const key = options.conflictColumns ?? relation.primaryKey;
  for (const name of key) columnType(relation, name);
  // Without a key there is nothing to name in "on conflict", so this stays a plain insert.
  if (!key.length) return '';
  if (options.duplicates === 'ignore') return `on conflict (${quotedList(key)}) do nothing`;
  // `excluded` is the row that could not be inserted. Stored columns that the request did not name
  // keep their values.
  const changes = names.map((name) => `${quoted(name)} = excluded.${quoted(name)}`);
  return `on conflict (${quotedList(key)}) do update set ${changes.join(', ')}`;
}
