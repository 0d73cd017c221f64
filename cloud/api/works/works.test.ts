/*
 * Tests the work and interaction routes against a real database, but on a bare Hono app instead of
 * the whole cloud. A middleware takes the caller from a header, and an error handler turns
 * HttpError into a status with its detail. The owner, the reader and the rows they create are
 * shared by the tests and not cleared in between. The first test counts the owner's works and so
 * has to run before the others add theirs.
 */
import { Hono } from 'hono';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Cloud, CloudEnv } from '../../contract';
import { HttpError } from '../../contract';
import { type DatabaseHandle, openDatabase } from '../../db';
import { workInteractions } from './workInteractions';
import { works } from './works';

let db: DatabaseHandle;
let owner: string;
let reader: string;
const routes = new Hono<CloudEnv>();

/** Sends a request as the given profile, whose id is passed in a header instead of a session. */
async function ask(profileId: string, path: string, method = 'GET', body?: object) {
  const reply = await routes.request(`/api/profile-works${path}`, {
    method,
    headers: { 'x-profile': profileId },
    body: body && JSON.stringify(body),
  });
  return { status: reply.status, ...(await reply.json()) };
}

/**
 * Writes the row directly, so the source need not exist in a library table. The target columns
 * used for likes are not set here, yet the tests rely on them following from type and source:
 * music with 'song-1' is liked as the music_library entry 'song-1'.
 */
async function publish(work: { type?: string; visibility?: string; source?: string; metadata?: object }) {
  const { type = 'image', visibility = 'public', source = null, metadata = {} } = work;
  const row = await db.one<{ id: string }>(
    `insert into profile_works (owner_id, work_type, title, visibility, source_id, metadata)
      values ($1, $2, 'Work', $3, $4, $5::jsonb) returning id`,
    [owner, type, visibility, source, JSON.stringify(metadata)],
  );
  return row!.id;
}

beforeAll(async () => {
  db = await openDatabase();
  // Creates both users and their profiles in one statement. The two are alike, so it doesn't
  // matter which of them becomes the owner.
  const people = await db.query<{ id: string }>(
    `with accounts as (insert into auth.users (email) values ('o@example.com'), ('r@example.com') returning id)
      insert into user_profiles (auth_id) select id from accounts returning id`,
  );
  [owner, reader] = people.map(({ id }) => id) as [string, string];
  // Must come before the routes are added: Hono runs handlers in the order of registration, and
  // the routes need the caller to be set.
  routes.use(async (c, next) => {
    c.set('caller', { authUid: '', email: null, profileId: c.req.header('x-profile')! });
    await next();
  });
  routes.onError((error, c) => {
    if (error instanceof HttpError) return c.json({ detail: error.detail }, error.status);
    // Other errors are thrown on, so an unexpected failure breaks the test instead of looking like
    // a refused request.
    throw error;
  });
  // The cast is enough because both modules take nothing but `db` from the cloud.
  for (const addRoutes of [works, workInteractions]) addRoutes(routes, { db } as unknown as Cloud);
});
afterAll(() => db.close());

it('shows a private work and an unpublished prompt only to their owner', async () => {
  const open = await publish({ metadata: { prompt: 'secret', prompt_public: false } });
  const closed = await publish({ visibility: 'private' });
  expect(await ask(reader, `/${closed}`)).toMatchObject({ status: 404 });
  const like = { interaction_type: 'like', target_type: 'profile_work', target_id: closed, enabled: true };
  // Liking by id must fail in the same way as reading, or it would confirm that the private work
  // exists.
  expect(await ask(reader, '/interactions', 'POST', like)).toMatchObject({ status: 404 });
  expect((await ask(reader, `/users/${owner}`)).data.map((work: { id: string }) => work.id)).toEqual([open]);
  // The work itself stays readable; only its prompt is withheld from the reader, while the owner
  // still gets it.
  expect((await ask(reader, `/${open}`)).data.metadata.prompt).toBeUndefined();
  expect((await ask(owner, `/${open}`)).data.metadata.prompt).toBe('secret');
  // Counts the two works made above, which holds only while no earlier test has published for this
  // owner.
  expect((await ask(owner, '/mine')).data).toHaveLength(2);
});

it('lets only the owner change a work', async () => {
  const id = await publish({});
  for (const [path, method] of [
    [`/${id}/manage`, 'PATCH'],
    [`/${id}/description`, 'PATCH'],
    [`/${id}`, 'DELETE'],
  ] as const) {
    // The work is public, so the answer is 403 and not 404. The body is valid for both PATCH
    // routes, which leaves ownership as the reason for the refusal.
    expect(await ask(reader, path, method, { description: 'mine now' })).toMatchObject({ status: 403 });
  }
  // The surrounding spaces are trimmed, and the count of edits goes from absent to 1.
  expect(await ask(owner, `/${id}/description`, 'PATCH', { description: ' new ' })).toMatchObject({
    data: { title: 'Work', description: 'new', metadata: { work_intro_edit_count: 1 } },
  });
  const changes = { title: 'Better', visibility: 'private', publish_prompt: true };
  // The description was not sent and must keep the value of the previous edit.
  expect(await ask(owner, `/${id}/manage`, 'PATCH', changes)).toMatchObject({
    data: { title: 'Better', description: 'new', visibility: 'private', metadata: { prompt_public: true } },
  });
  await ask(owner, `/${id}`, 'DELETE');
  expect(await ask(owner, `/${id}`)).toMatchObject({ status: 404 });
});

it('deletes the comments together with the work', async () => {
  const id = await publish({ type: 'playlist', source: 'list-1' });
  // The type and key of the thread come from the work as the route returns it, so the test doesn't
  // assume how they are formed.
  const { metadata } = (await ask(owner, `/${id}`)).data;
  const thread = [metadata.comment_thread_type, metadata.comment_thread_key];
  await db.query('insert into comment_threads (thread_type, thread_key) values ($1, $2)', thread);
  await ask(owner, `/${id}`, 'DELETE');
  // A select without columns still returns one empty object per row, so an empty array means that
  // the thread is gone.
  expect(await db.query('select from comment_threads where thread_key = $1', [thread[1]])).toEqual([]);
});

it('tells the owner who liked a song, wherever it was liked', async () => {
  const id = await publish({ type: 'music', source: 'song-1' });
  // The like goes to the library entry and never mentions the work, but the notification has to
  // name the work.
  const like = { interaction_type: 'like', target_type: 'music_library', target_id: 'song-1', enabled: true };
  expect(await ask(reader, '/interactions', 'POST', like)).toMatchObject({ active: true, matched_count: 1 });
  // The owner's own like raises the count to 2 without producing a notification, so the list still
  // has one item.
  await ask(owner, '/interactions', 'POST', like);
  expect(await ask(owner, '/interaction-notifications')).toMatchObject({
    data: [{ kind: 'work_like', target_id: id, actor: { id: reader }, target_work: { like_count: 2 } }],
  });
  expect((await ask(reader, '/interaction-notifications')).data).toEqual([]);
});

it('accepts no new likes for a hidden song, but lets users remove an earlier one', async () => {
  const id = await publish({ type: 'music', source: 'song-2' });
  const like = (profileId: string, enabled: boolean) =>
    ask(profileId, '/interactions', 'POST', {
      interaction_type: 'like',
      target_type: 'music_library',
      target_id: 'song-2',
      enabled,
    });
  // The order matters: this like is made while the song is public, so that there is one to remove
  // after hiding it.
  await like(reader, true);
  await ask(owner, `/${id}/manage`, 'PATCH', { visibility: 'private' });

  expect(await like(reader, false)).toMatchObject({ status: 200, active: false });
  expect(await like(reader, true)).toMatchObject({ status: 404 });
  // The owner may still like the hidden song. The count of 1 is this like alone, as the reader's
  // was removed and the second attempt refused.
  expect(await like(owner, true)).toMatchObject({ status: 200, interaction_count: 1 });
});

it('lists collected works by the time of collecting, latest first', async () => {
  const [older, newer] = [await publish({}), await publish({})];
  for (const target_id of [newer, older]) {
    const mark = { interaction_type: 'collect', target_type: 'profile_work', target_id, enabled: true };
    await ask(reader, '/interactions', 'POST', mark);
    // Moves all existing marks back by a minute after each round, so their times differ clearly.
    // `newer` is collected first and shifted twice, `older` once, which puts `older` on top
    // although it was published earlier.
    await db.query("update work_interactions set created_at = created_at - interval '1 minute'");
  }
  expect((await ask(reader, '/interactions/collect')).data).toMatchObject([{ id: older }, { id: newer }]);
});
