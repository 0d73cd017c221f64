import { setImmediate } from 'node:timers/promises';
import type { Caller, Queries } from '../contract';
import type { DatabaseHandle, RowChange } from '../db';
import { type Catalogue, readCatalogue } from '../rest/catalogue';
import { parseCondition } from '../rest/conditions';
import type { Selection } from '../rest/request';
import { badRequest } from '../rest/restError';
import { quoted, Statement, tableName } from '../rest/statement';

/** The changes that a channel subscribes to, as the client sends them. */
export interface ChangeFilter {
  event: string;
  schema: string;
  table?: string;
  filter?: string;
}

export interface Subscription {
  id: number;
  wanted: ChangeFilter;
  /** Whether the change matches the subscription. */
  covers(change: RowChange): Promise<boolean>;
}

/**
 * Creates subscriptions, and decides who may read a change by the tables' own row-level security policies.
 * There may be thousands of filters to check, so other requests are answered in between.
 */
export function subscriptionRegistry(db: DatabaseHandle) {
  let catalogue: Promise<Catalogue> | undefined;
  let lastId = 0;

  /** Whether the conditions are true for a row, which may no longer be in its table. */
  async function holds(rows: Queries, table: string, row: unknown, filter?: string, rule?: string) {
    catalogue ??= readCatalogue(db);
    const known = await catalogue;
    const relation = known.relations.get(table);
    if (!relation) throw badRequest(`There is no table "${table}"`);
    const statement = new Statement(known);
    const given = statement.value(JSON.stringify(row), 'jsonb');
    const sql = `select 1 from jsonb_populate_record(null::${tableName(relation)}, ${given}) as ${quoted(table)}
      ${statement.where(selectionOf(filter), relation, quoted(table), rule)}`;
    return (await rows.query(sql, statement.values)).length > 0;
  }

  return {
    async subscribe(wanted: ChangeFilter): Promise<Subscription> {
      await setImmediate();
      // Evaluates the filter on an empty row, so that an invalid one is refused now and not at each change.
      if (wanted.table) await holds(db, wanted.table, {}, wanted.filter);
      else if (wanted.filter) throw badRequest('A filter needs a table');

      const kind = String(wanted.event).toUpperCase();
      return {
        id: ++lastId,
        wanted,
        async covers(change) {
          if (!['*', 'public'].includes(wanted.schema)) return false;
          if (!['*', change.kind].includes(kind)) return false;
          if (wanted.table && wanted.table !== change.table) return false;
          if (!wanted.filter) return true;
          await setImmediate();
          return holds(db, change.table, rowOf(change), wanted.filter);
        },
      };
    },

    async mayRead(change: RowChange, caller: Caller | null): Promise<boolean> {
      const rule = await readingRule(db, change.table, caller ? 'authenticated' : 'anon');
      return db.as(caller, (rows) => holds(rows, change.table, rowOf(change), undefined, rule));
    },
  };
}

/** Rows are checked as they were logged, since a deleted one can't be queried any more. */
const rowOf = ({ newRow, oldRow }: RowChange) => newRow ?? oldRow;

/** Parses a filter such as "thread_id=eq.5" into a selection's condition. */
function selectionOf(filter: string | undefined): Selection {
  const [, name, text] = /^([^=]+)=(.*)$/s.exec(filter ?? '') ?? [];
  if (filter && !name) throw badRequest(`Can't read the filter "${filter}"`);
  const conditions = name ? [parseCondition(name, text!)] : [];
  return { fields: [], conditions, order: [], limit: null, offset: 0 };
}

/** The condition for the rows of a table that a role may read, from the table's policies. */
async function readingRule(db: Queries, table: string, role: string): Promise<string> {
  const found = await db.one<{ rule: string }>(
    `select case when relrowsecurity then coalesce((
        select '(' || string_agg(qual, ' or ') || ')' from pg_policies
        where schemaname = 'public' and tablename = relname and cmd in ('SELECT', 'ALL')
          and roles && array['public', $2]::name[]
      ), 'false') else 'true' end as rule
      from pg_class where relnamespace = 'public'::regnamespace and relname = $1`,
    [table, role],
  );
  return found!.rule;
}
