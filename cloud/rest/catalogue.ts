import type { Queries } from '../contract';

/** The tables, keys and procedures that requests may name. No other name is ever put into a statement. */
export interface Catalogue {
  relations: Map<string, Relation>;
  foreignKeys: ForeignKey[];
  procedures: Map<string, Procedure>;
}

type Role = 'anon' | 'authenticated';
const ROLES = "array['anon', 'authenticated']";

export interface Relation {
  name: string;
  /** The roles that may add or change rows, subject to the row-level security policies. */
  writers: Role[];
  /** Type by column name, in the table's order. */
  columns: Map<string, string>;
  primaryKey: string[];
}

export interface ForeignKey {
  name: string;
  table: string;
  columns: string[];
  target: string;
  targetColumns: string[];
  /** At most one row of `table` points to each row. */
  unique: boolean;
}

export interface Procedure {
  name: string;
  callers: Role[];
  arguments: { name: string; type: string; optional: boolean }[];
  /** The rows that it returns; null if it returns a single value. */
  rows: Relation | null;
  silent: boolean;
}

export async function readCatalogue(db: Queries): Promise<Catalogue> {
  const relations = new Map<string, Relation>();
  for (const row of await db.query<Omit<Relation, 'columns'> & { columns: [string, string][] }>(`
    select c.relname as name,
      array(select role from unnest(${ROLES}) as role
        where has_any_column_privilege(role, c.oid, 'insert, update')) as writers,
      (select json_agg(json_build_array(attname, format_type(atttypid, atttypmod)) order by attnum)
        from pg_attribute where attrelid = c.oid and attnum > 0 and not attisdropped) as columns,
      (select coalesce(json_agg(attname), '[]') from pg_index join pg_attribute on attrelid = indrelid
        where indrelid = c.oid and indisprimary and attnum = any(indkey)) as "primaryKey"
    from pg_class c where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'p')`)) {
    relations.set(row.name, { ...row, columns: new Map(row.columns) });
  }

  const foreignKeys = await db.query<ForeignKey>(`
    select k.conname as name, t.relname as table, f.relname as target,
      (select json_agg(attname order by place) from unnest(k.conkey) with ordinality as key (num, place)
        join pg_attribute on attrelid = t.oid and attnum = num) as columns,
      (select json_agg(attname order by place) from unnest(k.confkey) with ordinality as key (num, place)
        join pg_attribute on attrelid = f.oid and attnum = num) as "targetColumns",
      exists (select 1 from pg_index where indrelid = t.oid and indisunique and indpred is null
        and indkey::int2[] <@ k.conkey) as unique
    from pg_constraint k join pg_class t on t.oid = k.conrelid join pg_class f on f.oid = k.confrelid
    where k.contype = 'f'
      and t.relnamespace = 'public'::regnamespace and f.relnamespace = 'public'::regnamespace`);

  return { relations, foreignKeys, procedures: await readProcedures(db, relations) };
}

async function readProcedures(db: Queries, relations: Map<string, Relation>) {
  const rows = await db.query<{
    name: string;
    callers: Role[];
    given: number;
    optional: number;
    returnsSet: boolean;
    returns: string;
    table: string | null;
    arguments: { name: string; type: string; mode: string }[];
  }>(`
    select p.proname as name,
      array(select role from unnest(${ROLES}) as role where has_function_privilege(role, p.oid, 'execute')) as callers,
      p.pronargs::int as given, p.pronargdefaults::int as optional,
      p.proretset as "returnsSet", format_type(p.prorettype, null) as returns,
      (select relname from pg_class where reltype = p.prorettype) as table,
      (select coalesce(json_agg(json_build_object('name', p.proargnames[place],
          'type', format_type(type, null), 'mode', coalesce(p.proargmodes[place]::text, 'i')) order by place), '[]')
        from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality as argument (type, place)
      ) as arguments
    from pg_proc p
    where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype`);

  return new Map(
    rows.map((row): [string, Procedure] => {
      const given = row.arguments.filter(({ mode }) => mode === 'i');
      const made = row.arguments.filter(({ mode }) => mode === 't' || mode === 'o');
      const ownRows: Relation = {
        name: row.name,
        writers: [],
        primaryKey: [],
        columns: new Map(made.map((column) => [column.name, column.type])),
      };
      return [
        row.name,
        {
          name: row.name,
          callers: row.callers,
          arguments: given.map((argument, place) => ({
            ...argument,
            optional: place >= row.given - row.optional,
          })),
          rows: row.returnsSet ? (row.table && relations.get(row.table)) || ownRows : null,
          silent: row.returns === 'void',
        },
      ];
    }),
  );
}
