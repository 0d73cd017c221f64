import { HttpError, type Queries } from '../contract';
import type { Owner } from '../requests';

/**
 * The row with this id in a table whose rows belong to `user_id`. Another user's row gets the same answer as
 * a missing one, so that nobody learns of its existence.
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
