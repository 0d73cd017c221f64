import { HttpError, type Queries } from '../contract';
import { isUuid } from '../requests';

/** The ID of an existing profile, or a 404. */
export async function requirePerson(rows: Queries, id: string): Promise<string> {
  const person = isUuid(id) && (await rows.one('select id from user_profiles where id = $1', [id]));
  if (!person) throw new HttpError(404, '用户不存在');
  return id;
}
