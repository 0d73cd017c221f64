import { HttpError, type Queries } from '../contract';
import type { Owner } from '../requests';

/**
 * The row with that id in a table whose rows belong to `user_id`. Someone else's is answered like one that
 * doesn't exist, so that nobody learns of it.
 */
export async function requireOwnedRow<Row>(
  rows: Queries,
  table: string,
  { profileId }: Owner,
  id: unknown,
  missing: string,
): Promise<Row> {
  const row = await rows.one<Row>(`select * from ${table} where id::text = $1 and user_id = $2`, [
    String(id),
    profileId,
  ]);
  if (!row) throw new HttpError(404, missing);
  return row;
}
