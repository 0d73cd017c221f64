/*
 * Checks, against one cloud opened for the whole module, that a join request to a seeded circle
 * turns into a membership by itself as time passes, while one to a circle made through the API
 * stays waiting.
 */
import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

it('admits a newcomer to a seeded circle after a while, and leaves other requests to their pathfinder', async () => {
  const { world, db } = cloud;
  const { account, client } = await cloud.person();
  const seeded = await db.one<{ id: string }>('select id from circles');
  const real = await world.callAs<{ id: string }>(await world.createAccount(), 'POST', '/api/circles', {
    name: 'Owls',
  });
  for (const circle of [seeded!, real]) {
    await world.callAs(account, 'POST', `/api/circles/${circle.id}/join-request`, { message: 'May I?' });
  }

  // 60 seconds is well past the approval job's 10-second delay, so the seeded circle's request
  // must be settled by now.
  await world.advanceClock(60_000);
  const { data } = await client
    .from('circle_members')
    .select('circle_id, role')
    .eq('user_id', account.profileId);
  expect(data).toEqual([{ circle_id: seeded!.id, role: 'member' }]);
  expect(
    await db.query('select circle_id from circle_join_requests where user_id = $1', [account.profileId]),
  ).toEqual([{ circle_id: real.id }]);
});
