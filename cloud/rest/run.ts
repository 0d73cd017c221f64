import type { Queries } from '../contract';
import type { Relation } from './catalogue';
import type { Selection } from './request';
import { RestError } from './restError';
import type { Statement } from './statement';

export interface QueryResult {
  /** JSON text, built by the database; null if nothing is returned. */
  body: string | null;
  count: number;
  total: number | null;
}

export interface ResultOptions {
  /** Whether the response is a single object instead of a list. */
  single: boolean;
  countAll: boolean;
}

/** Runs the selection over `source`; `prelude` is a "with" clause that runs first. */
export async function runSelection(
  db: Queries,
  statement: Statement,
  selection: Selection,
  relation: Relation,
  source: string,
  options: ResultOptions,
  prelude = '',
): Promise<QueryResult> {
  const alias = statement.alias();
  const rows = statement.rows(selection, relation, source, alias);
  const total = options.countAll
    ? `(select count(*) from ${source} as ${alias} ${statement.where(selection, relation, alias)})`
    : 'null';
  await db.query("select set_config('request.tables_by_id', $1, true)", [statement.tablesById.join()]);
  const found = await db.one<QueryResult>(
    `${prelude} select coalesce(json_agg(found), '[]')::text as body, count(*)::int as count, ${total} as total
      from (${rows}) as found`,
    statement.values,
  );
  const answer = found!;
  if (!options.single) return answer;
  if (answer.count !== 1) {
    throw new RestError(
      406,
      'PGRST116',
      'Cannot coerce the result to a single JSON object',
      `The result contains ${answer.count} rows`,
    );
  }
  return { ...answer, body: answer.body!.slice(1, -1) };
}
