/*
 * Handles how people enter and leave a circle. A join request is a row that waits until it is
 * answered, either by the circle's pathfinder over HTTP or, in a seeded circle, by a delayed job.
 * Both ways end in answerRequest, which deletes the row and, on approval, adds the member. The
 * pathfinder's routes check the caller's role before they read or change anything in the circle.
 */
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { addCircleMember, requirePathfinder, roleInCircle } from '../../records/circles';
import { requireProfile } from '../../requests';
import { people } from '../../seed/people';

const MIN_KNOCK_LENGTH = 4;
const MAX_KNOCK_LENGTH = 200;

const SEEDED_PATHFINDER_SECONDS = 10;

/** Removes a join request from the circle's list. Returns false if it isn't there. */
async function answerRequest(
  rows: Queries,
  circleId: string,
  requestId: string,
  answer: 'approve' | 'reject',
) {
  // The deleted row itself is the claim: if two answers race, only one gets the user_id back and
  // the other sees null, so nobody is admitted after a rejection has won. The circle_id condition
  // keeps a pathfinder from answering another circle's requests. Comparing the ID as text lets a
  // malformed one match nothing instead of raising a cast error.
  const request = await rows.one<{ user_id: string }>(
    'delete from circle_join_requests where id::text = $1 and circle_id = $2 returning user_id',
    [requestId, circleId],
  );
  if (request && answer === 'approve') await addCircleMember(rows, circleId, request.user_id, 'member');
  return request !== null;
}

export const circleMembers: RouteModule = (routes, { db, jobs }) => {
  // Nobody can sign in as a seeded pathfinder, so their circles approve requests automatically.
  const approveSoon = jobs.kind<{ circleId: string; requestId: string }, boolean>('circle-approval', {
    seconds: SEEDED_PATHFINDER_SECONDS,
    // If the request has been answered before the job finishes, this returns false and adds
    // nobody.
    finish: (rows, { input }) => answerRequest(rows, input.circleId, input.requestId, 'approve'),
  });

  routes.post('/api/circles/:circleId/join-request', async (c) => {
    const caller = requireProfile(c);
    const circleId = c.req.param('circleId');
    if (await roleInCircle(db, circleId, caller)) throw new HttpError(409, '你已经是圈子成员');
    const { message } = await readBody(c, {
      message: field.text(MAX_KNOCK_LENGTH).min(MIN_KNOCK_LENGTH, `叩门附言至少需要${MIN_KNOCK_LENGTH}字`),
    });
    // When the insert conflicts with a request that is already there, no row comes back, which
    // leads to the 409 below. A rejection deletes the row, so the person can ask again afterwards.
    const request = await db.one<{ id: string }>(
      `insert into circle_join_requests (circle_id, user_id, message) values ($1, $2, $3)
        on conflict do nothing returning id`,
      [circleId, caller.profileId, message],
    );
    if (!request) throw new HttpError(409, '你已递交过申请，请等待引路人回复');
    const seeded = await db.one('select id from circles where id = $1 and creator_id = any ($2)', [
      circleId,
      people.map(({ id }) => id),
    ]);
    if (seeded) await approveSoon(c, { circleId, requestId: request.id });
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
      const wasWaiting = await db.transaction((rows) => answerRequest(rows, circleId, requestId, answer));
      if (!wasWaiting) throw new HttpError(404, '申请不存在');
      return c.json({ ok: true });
    });
  }

  routes.delete('/api/circles/:circleId/members/:userId', async (c) => {
    const { circleId, userId } = c.req.param();
    await requirePathfinder(db, circleId, requireProfile(c));
    // The role condition keeps a circle from losing its pathfinder, even by their own request.
    // Such an attempt ends in the same 404 as an unknown member.
    const removed = await db.one(
      `delete from circle_members where circle_id = $1 and user_id::text = $2 and role <> 'pathfinder' returning id`,
      [circleId, userId],
    );
    if (!removed) throw new HttpError(404, '成员不存在');
    return c.json({ ok: true });
  });
};
