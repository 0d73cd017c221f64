import { type Family, HttpError } from '../../contract';
import { field, readBody } from '../../input';
import { addCircleMember, requirePathfinder, roleInCircle } from '../../records/circles';
import { requireProfile } from '../../requests';

const MIN_KNOCK_LENGTH = 4;
const MAX_KNOCK_LENGTH = 200;

export const circleMembers: Family = (routes, { db }) => {
  routes.post('/api/circles/:circleId/join-request', async (c) => {
    const caller = requireProfile(c);
    const circleId = c.req.param('circleId');
    if (await roleInCircle(db, circleId, caller)) throw new HttpError(409, '你已经是圈子成员');
    const { message } = await readBody(c, {
      message: field.text(MAX_KNOCK_LENGTH).min(MIN_KNOCK_LENGTH, `叩门附言至少需要${MIN_KNOCK_LENGTH}字`),
    });
    const request = await db.one(
      `insert into circle_join_requests (circle_id, user_id, message) values ($1, $2, $3)
        on conflict do nothing returning id`,
      [circleId, caller.profileId, message],
    );
    if (!request) throw new HttpError(409, '你已递交过申请，请等待引路人回复');
    return c.json({ ok: true });
  });

  routes.get('/api/circles/:circleId/join-requests', async (c) => {
    const circleId = c.req.param('circleId');
    await requirePathfinder(db, circleId, requireProfile(c));
    const requests = await db.query(
      `select request.id, request.message, request.created_at, to_jsonb(person) as "user"
        from circle_join_requests request join public_profiles person on person.id = request.user_id
        where circle_id = $1 order by request.created_at`,
      [circleId],
    );
    return c.json(requests);
  });

  for (const answer of ['approve', 'reject'] as const) {
    routes.post(`/api/circles/:circleId/join-requests/:requestId/${answer}`, async (c) => {
      const { circleId, requestId } = c.req.param();
      await requirePathfinder(db, circleId, requireProfile(c));
      await db.transaction(async (rows) => {
        const request = await rows.one<{ user_id: string }>(
          'delete from circle_join_requests where id::text = $1 and circle_id = $2 returning user_id',
          [requestId, circleId],
        );
        if (!request) throw new HttpError(404, '申请不存在');
        if (answer === 'approve') await addCircleMember(rows, circleId, request.user_id, 'member');
      });
      return c.json({ ok: true });
    });
  }

  routes.delete('/api/circles/:circleId/members/:userId', async (c) => {
    const { circleId, userId } = c.req.param();
    await requirePathfinder(db, circleId, requireProfile(c));
    const removed = await db.one(
      `delete from circle_members where circle_id = $1 and user_id::text = $2 and role <> 'pathfinder' returning id`,
      [circleId, userId],
    );
    if (!removed) throw new HttpError(404, '成员不存在');
    return c.json({ ok: true });
  });
};
