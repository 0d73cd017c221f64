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
  /** Whether the change is one that was asked for and that the caller may read. */
  covers(change: RowChange, caller: Caller | null): Promise<boolean>;
}

/** Makes subscriptions that are judged by the tables' own row-level security policies. */
export function subscriptionRegistry(db: DatabaseHandle): (wanted: ChangeFilter) => Promise<Subscription> {
  let catalogue: Promise<Catalogue> | undefined;
  let lastId = 0;

  return async (wanted) => {
    catalogue ??= readCatalogue(db);
    const known = await catalogue;
    const selection = selectionOf(wanted.filter);
    const kind = String(wanted.event).toUpperCase();

    const sees = async (table: string, row: unknown, rule: string, caller: Caller | null) => {
      const relation = known.relations.get(table);
      if (!relation) throw badRequest(`There is no table "${table}"`);
      const statement = new Statement(known);
      const given = statement.value(JSON.stringify(row), 'jsonb');
      const sql = `select 1 from jsonb_populate_record(null::${tableName(relation)}, ${given}) as ${quoted(table)}
        ${statement.where(selection, relation, quoted(table), rule)}`;
      return db.as(caller, async (rows) => (await rows.query(sql, statement.values)).length > 0);
    };
    // Tried once on an empty row, a filter that can't work is refused here and not at each change.
    if (wanted.table) await sees(wanted.table, {}, 'true', null);
    else if (wanted.filter) throw badRequest('A filter needs a table');

    return {
      id: ++lastId,
      wanted,
      async covers(change, caller) {
        if (!['*', 'public'].includes(wanted.schema)) return false;
        if (!['*', change.kind].includes(kind)) return false;
        if (wanted.table && wanted.table !== change.table) return false;
        const rule = await readingRule(db, change.table, caller ? 'authenticated' : 'anon');
        // The row is judged as it was logged: a deleted one can't be looked up any more.
        return sees(change.table, change.newRow ?? change.oldRow, rule, caller);
      },
    };
  };
}

/** "thread_id=eq.5" as a selection's condition. */
function selectionOf(filter: string | undefined): Selection {
  const [, name, text] = /^([^=]+)=(.*)$/s.exec(filter ?? '') ?? [];
  if (filter && !name) throw badRequest(`Can't read the filter "${filter}"`);
  const conditions = name ? [parseCondition(name, text!)] : [];
  return { fields: [], conditions, order: [], limit: null, offset: 0 };
}

/** Which rows of a table a role may read, as the table's policies put it. */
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
