import type { Queries } from '../contract';
import type { Procedure } from './catalogue';
import type { Selection } from './request';
import { RestError } from './restError';
import { type QueryResult, type ResultOptions, runSelection } from './run';
import { quoted, type Statement } from './statement';
import type { Row } from './write';

/** Calls a procedure with named arguments; rows can be selected from like those of a table. */
export async function callProcedure(
  db: Queries,
  statement: Statement,
  selection: Selection,
  procedure: Procedure,
  given: Row,
  options: ResultOptions,
): Promise<QueryResult> {
  const used = procedure.arguments.filter(({ name }) => Object.hasOwn(given, name));
  const missing = procedure.arguments.some(({ name, optional }) => !optional && !Object.hasOwn(given, name));
  if (missing || used.length < Object.keys(given).length)
    throw unknownProcedure(procedure.name, Object.keys(given));

  const columns = used.map(({ name, type }) => `${quoted(name)} ${type}`).join(', ');
  const passed = used.map(({ name }) => `${quoted(name)} => given.${quoted(name)}`).join(', ');
  const call = `public.${quoted(procedure.name)}(${passed})`;
  const from = used.length
    ? `from jsonb_to_record(${statement.value(JSON.stringify(given), 'jsonb')}) as given (${columns})`
    : '';

  if (!procedure.rows) {
    const found = await db.one<{ body: string | null }>(
      `select to_json(${call})::text as body ${from}`,
      statement.values,
    );
    return { body: procedure.silent ? null : (found?.body ?? 'null'), count: 1, total: null };
  }
  const prelude = `with called as materialized (select result.* ${from ? `${from},` : 'from'} ${call} as result)`;
  return runSelection(db, statement, selection, procedure.rows, 'called', options, prelude);
}

export function unknownProcedure(name: string, given: string[]): RestError {
  const text = `public.${name}(${given.join(', ')})`;
  return new RestError(404, 'PGRST202', `Could not find the function ${text} in the schema cache`);
}
