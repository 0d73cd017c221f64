import type { Queries } from '../contract';
import type { Relation } from './catalogue';
import { RestRefusal } from './refusal';
import type { Selection } from './request';
import type { Statement } from './statement';

export interface Answer {
  /** JSON text, made by the database; null when nothing is to be returned. */
  body: string | null;
  count: number;
  total: number | null;
}

export interface Wishes {
  /** The reply is one object, not a list. */
  single: boolean;
  countAll: boolean;
}

/** Runs the selection over `source`; `prelude` holds what has to happen before, as a "with" clause. */
export async function runSelection(
  db: Queries,
  statement: Statement,
  selection: Selection,
  relation: Relation,
  source: string,
  wishes: Wishes,
  prelude = '',
): Promise<Answer> {
  const alias = statement.alias();
  const rows = statement.rows(selection, relation, source, alias);
  const total = wishes.countAll
    ? `(select count(*) from ${source} as ${alias} ${statement.where(selection, relation, alias)})`
    : 'null';
  const found = await db.one<Answer>(
    `${prelude} select coalesce(json_agg(found), '[]')::text as body, count(*)::int as count, ${total} as total
      from (${rows}) as found`,
    statement.values,
  );
  const answer = found!;
  if (!wishes.single) return answer;
  if (answer.count !== 1) {
    throw new RestRefusal(
      406,
      'PGRST116',
      'Cannot coerce the result to a single JSON object',
      `The result contains ${answer.count} rows`,
    );
  }
  return { ...answer, body: answer.body!.slice(1, -1) };
}
