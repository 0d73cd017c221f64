/*
 * Finds or creates the one thread that belongs to a type and key, after checking that the caller
 * may discuss its subject. A profile work is looked up for the caller first; the database's own
 * rule then decides for every type.
 */
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { requireWork } from '../../records/workRows';
import { requireProfile } from '../../requests';

/** Creates a thread for its first comment; the comments themselves are inserted directly into their table. */
export const commentThreads: RouteModule = (routes, { db }) => {
  routes.post('/api/comment-threads/ensure', async (c) => {
    const caller = requireProfile(c);
    const { thread_type, thread_key, title, metadata } = await readBody(c, {
      thread_type: field.key,
      thread_key: field.key,
      title: field.text().nullish(),
      metadata: field.object.nullish(),
    });
    if (thread_type === 'profile_work') await requireWork(db, thread_key, caller.profileId);
    const { allowed } = (await db.as(caller, (rows) =>
      rows.one('select auth.may_discuss($1, $2) as allowed', [thread_type, thread_key]),
    ))!;
    if (!allowed) throw new HttpError(404, '作品不存在或暂不可见');
    // Updating on conflict, rather than doing nothing, makes the statement return the existing row
    // too. It fills in a title that was still null but never replaces one, and the metadata of an
    // existing thread stays as it was.
    const thread = await db.one(
      `insert into comment_threads as known (thread_type, thread_key, title, metadata)
        values ($1, $2, $3, $4::jsonb)
        on conflict (thread_type, thread_key) do update set title = coalesce(known.title, excluded.title)
        returning *`,
      [thread_type, thread_key, title ?? null, JSON.stringify(metadata ?? {})],
    );
    return c.json({ ok: true, thread });
  });
};
