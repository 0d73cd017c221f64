import { Hono } from 'hono';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Caller, type CloudEnv, HttpError, type Job } from './contract';
import { type DatabaseHandle, openDatabase } from './db';
import { createJobs, progressOf } from './jobs';
import { membershipOf, spendPoints } from './records/points';

let db: DatabaseHandle;
let now = Date.now();
let caller: Caller;
let owner: Caller;
const routes = new Hono<CloudEnv>();

beforeAll(async () => {
  db = await openDatabase();
  const people = await db.query<Caller>(
    `with accounts as (insert into auth.users (email) values ('a@example.com'), ('b@example.com') returning id)
      insert into user_profiles (auth_id) select id from accounts
      returning auth_id as "authUid", id as "profileId"`,
  );
  owner = people[0]!;
  routes.use((c, next) => {
    c.set('caller', caller);
    c.set('now', now);
    return next();
  });
  const { jobs, finishDue } = createJobs(db);
  routes.use(finishDue);
  routes.onError((error, c) => c.text(error.message, error instanceof HttpError ? error.status : 500));

  const painting = jobs.kind<{ prompt: string }, { title: string }>('painting', {
    seconds: 10,
    async finish(rows, { input, user_id }) {
      await rows.query('update user_profiles set bio = $2 where id = $1', [user_id, input.prompt]);
      if (input.prompt === 'impossible') throw new HttpError(422, '画不出来');
      return { title: input.prompt };
    },
  });
  routes.post('/paint', async (c) => {
    const { prompt, id } = await c.req.json();
    const charge = (rows: Parameters<typeof spendPoints>[0]) =>
      spendPoints(rows, c.get('caller')!.profileId!, 'image.cover.generate', 1, now);
    return c.json(await painting(c, { prompt }, { requestId: id, charge }));
  });
  routes.get('/jobs/:id', async (c) => c.json(await jobs.find(c, c.req.param('id'))));
  routes.delete('/jobs/:id', async (c) => c.json(await jobs.cancel(c, c.req.param('id'))));
});
afterAll(() => db.close());

const paint = async (prompt: string, id?: string): Promise<Job> =>
  (await routes.request('/paint', { method: 'POST', body: JSON.stringify({ prompt, id }) })).json();
const read = async ({ id }: Job): Promise<Job> => (await routes.request(`/jobs/${id}`)).json();
const points = async () => (await membershipOf(db, owner.profileId!, now)).points_balance;

it('ends by the clock of its owner, and is charged once however often it is requested', async () => {
  caller = owner;
  const job = await paint('hills', 'request-1');
  expect((await paint('hills', 'request-1')).id).toBe(job.id);
  expect(await points()).toBe(995);
  now += 5_000;
  const half = await read(job);
  expect([half.status, half.result]).toEqual(['running', null]);
  expect(
    progressOf({ ...job, started_at: new Date(job.started_at), due_at: new Date(job.due_at) }, now),
  ).toBe(0.5);

  caller = (await db.one<Caller>('select id as "profileId" from user_profiles where id <> $1', [
    owner.profileId,
  ]))!;
  expect((await routes.request(`/jobs/${job.id}`)).status).toBe(404);
  caller = owner;
  now += 5_000;
  expect(await read(job)).toMatchObject({ status: 'succeeded', result: { title: 'hills' } });
});

it('is refunded, and leaves nothing behind, when it fails or is cancelled', async () => {
  caller = owner;
  const before = await points();
  const failing = await paint('impossible');
  const unwanted = await paint('nothing');
  expect(await points()).toBe(before - 10);
  await routes.request(`/jobs/${unwanted.id}`, { method: 'DELETE' });
  now += 10_000;
  expect(await read(failing)).toMatchObject({ status: 'failed', error: '画不出来' });
  expect(await read(unwanted)).toMatchObject({ status: 'cancelled', result: null });
  expect(await points()).toBe(before);
  expect(await db.one('select bio from user_profiles where id = $1', [owner.profileId])).toEqual({
    bio: 'hills',
  });
});
