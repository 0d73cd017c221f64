import { HttpError, type Queries } from '../contract';
import { isUuid } from '../requests';

/** The id, once it is sure that somebody goes by it. */
export async function requirePerson(rows: Queries, id: string): Promise<string> {
  const person = isUuid(id) && (await rows.one('select id from user_profiles where id = $1', [id]));
  if (!person) throw new HttpError(404, '用户不存在');
  return id;
}
