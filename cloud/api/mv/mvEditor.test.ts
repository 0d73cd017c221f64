/*
 * Exercises the MV export through HTTP requests to a cloud opened for these tests. The steps of
 * the single test build on each other: refusals come first, then a repeated request, a finished
 * film, numbered titles and finally a full vault. Jobs don't finish until the test says so, which
 * lets it look at an export that is still running.
 */
import { afterAll, expect, it } from 'vitest';
import type { MvClipTask } from '../../../src/services/mv/model/clips/clipTask';
import { clip } from '../../../testing/mvEditor';
import { mvProjectWithClips, VIDEO_API } from '../../../testing/mvStoryboards';
import { openCloud } from '../../fixture';

const cloud = await openCloud();
afterAll(() => cloud.close());

it("exports only the owner's finished clips, one at a time, under different names, and only into a vault with room", async () => {
  const [me, stranger] = [await cloud.world.createAccount(), await cloud.world.createAccount()];
  const { ids, call, finishJobs, read } = await mvProjectWithClips(cloud.world, me);
  // Fetched anew on each call, since the statuses change once the jobs finish.
  const tasks = async () =>
    (await call('GET', `${VIDEO_API}/tasks?${new URLSearchParams(ids)}`)).tasks as MvClipTask[];
  const timeline = [clip('a', 0, 5, { task_id: (await tasks())[0]!.id })];
  const fields = {
    ...ids,
    timeline,
    transitions: [],
    subtitles: [],
    title: 'MV',
    duration_seconds: 36,
    aspect_ratio: '16:9',
  };
  async function statusOf(changes: object, as = me, method = 'POST', path = 'export') {
    const replaced_draft_at = (await read()).draft.updatedAt;
    // Sends the draft's current time, so no request fails for being outdated, and a fresh id, so
    // each is a new export. The changes come last and can override both.
    const request = { ...fields, replaced_draft_at, client_request_id: crypto.randomUUID(), ...changes };
    const body = JSON.stringify(request);
    return (await cloud.request(`${VIDEO_API}/${path}`, { method, body }, as)).status;
  }

  expect(await statusOf({}, stranger, 'PATCH', 'timeline')).toBe(404);
  expect(await statusOf({}, stranger)).toBe(404);
  expect(await statusOf({ timeline: [clip('unknown', 0, 5)] })).toBe(422);
  expect(await statusOf({ client_request_id: 'once' })).toBe(200);
  expect(await statusOf({ client_request_id: 'once' })).toBe(200);
  // The first export is still running, and a new id makes this a second one.
  expect(await statusOf({})).toBe(409);
  await finishJobs();
  const exported = (await tasks()).filter(({ kind }) => kind === 'export');
  // The match includes the array's length, so it also proves that the repeated request started
  // nothing.
  expect(exported).toMatchObject([{ status: 'succeeded' }]);
  const film = await cloud.request(new URL(exported[0]!.output_url!).pathname);
  expect(film.headers.get('content-type')).toBe('video/webm');
  expect(
    await call('GET', `/api/mv-video/projects/${ids.project_id}/branches/${ids.branch_id}`),
  ).toMatchObject({
    branch: { status: 'completed' },
  });

  const titles = () =>
    cloud.db.query(
      `select title, metadata ->> 'project_title' as project from mv_vault_items
        where user_id = $1 and category = 'mv_works' order by title`,
      [me.profileId],
    );
  expect(await statusOf({})).toBe(200);
  await finishJobs();
  // Sorted as text, the numbered title comes first.
  expect(await titles()).toEqual([
    { title: '2 · MV', project: 'MV' },
    { title: 'MV', project: 'MV' },
  ]);
  // Numbers count finished exports, not vault items, so the next one is 3 although only one item
  // is left.
  await cloud.db.query("delete from mv_vault_items where user_id = $1 and title = '2 · MV'", [me.profileId]);
  expect(await statusOf({})).toBe(200);
  await finishJobs();
  expect(await titles()).toMatchObject([{ title: '3 · MV' }, { title: 'MV' }]);

  // Uses up the whole capacity, so the next export is refused for lack of room.
  await cloud.db.query(
    'update membership_accounts set grid_used_units = grid_capacity_units where profile_id = $1',
    [me.profileId],
  );
  expect(await statusOf({})).toBe(402);
});
