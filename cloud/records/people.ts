import { HttpError, type Queries } from '../contract';
import { isUuid } from '../requests';

/** The ID of somebody who has an account, or an error. */
export async function requirePerson(rows: Queries, id: string): Promise<string> {
  const person =
    isUuid(id) &&
    (await rows.one<{ auth_id: string | null }>('select auth_id from user_profiles where id = $1', [id]));
  if (!person) throw new HttpError(404, '用户不存在');
  if (!person.auth_id) throw new HttpError(410, '对方已注销');
  return id;
}
