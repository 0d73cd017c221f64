/*
 * Exercises the vault image routes over HTTP against a single cloud that is started once for the
 * whole run. Two accounts, `me` and `other`, are shared by the first four tests, and the tests on
 * usages and expiry create their own person. The order matters: the capacity test deletes one of
 * the starter images that the first test counts, and the last test moves the clock that the whole
 * cloud shares. Replies are mostly checked by status code, because the routes answer 404 both for
 * a missing image and for one of somebody else.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { LOCAL_ANON_KEY } from '../../auth/anonKey';
import { type CloudWorld, cloudWorld, type TestAccount } from '../../controls/client';
import { type RunningCloud, startCloud } from '../../server';

// biome-ignore lint/suspicious/noExplicitAny: replies are read field by field.
type Reply = any;

let cloud: RunningCloud;
let world: CloudWorld;
let me: TestAccount;
let other: TestAccount;

/**
 * Sends one request as the given account. Bytes go out unchanged for uploads and other bodies
 * become JSON; without a body, `undefined` is passed on. The `prefer` header makes inserts through
 * `/rest/v1` return the new rows, which the tests need for their ids.
 */
const call = (who: TestAccount, method: string, path: string, body?: object, type = 'application/json') =>
  fetch(world.origin + path, {
    method,
    headers: {
      ...world.headers,
      apikey: LOCAL_ANON_KEY,
      authorization: `Bearer ${who.session.access_token}`,
      'content-type': type,
      prefer: 'return=representation',
    },
    body: body && (body instanceof Uint8Array ? new Uint8Array(body) : JSON.stringify(body)),
  });
const list = async (who: TestAccount, query = ''): Promise<Reply> =>
  (await call(who, 'GET', `/api/role/image/list${query}`)).json();

beforeAll(async () => {
  cloud = await startCloud({ controls: true });
  world = cloudWorld(cloud.port);
  [me, other] = [await world.createAccount(), await world.createAccount()];
});
afterAll(() => cloud.close());

// A new account starts with five images, the newest of them pending. Pages of three therefore give
// 3 with more to come, then 2 with none, and the scopes `mv` and `image` split the five into 1 and
// 4.
it('lists a page of one scope, newest first', async () => {
  const { items, has_more } = await list(me, '?scope=all&page=1&page_size=3');
  expect([items.length, has_more, items[0].metadata.status]).toEqual([3, true, 'pending']);
  const rest = await list(me, '?scope=all&page=2&page_size=3');
  expect([rest.items.length, rest.has_more]).toEqual([2, false]);
  const mv = await list(me, '?scope=mv');
  const image = await list(me, '?scope=image');
  expect([mv.items.length, image.items.length]).toEqual([1, 4]);
  expect((await list(me, `?item_id=${items[1].id}`)).items.map(({ id }: Reply) => id)).toEqual([items[1].id]);
});

it('gives no access to images of others', async () => {
  const [{ id }] = (await list(other)).items;
  // Each route takes an id that exists but belongs to `other`. The answer must be 404 and not 403,
  // so that it does not reveal that the image exists.
  const asked = [
    ['GET', `/api/role/image/generated/${id}/usages`],
    ['GET', `/api/role/image/${id}/download`],
    ['GET', `/api/mv-video/assets/vault-image-proxy?source_type=generated&image_id=${id}`],
    ['DELETE', `/api/role/image/${id}`],
  ] as const;
  for (const [method, path] of asked) expect((await call(me, method, path)).status).toBe(404);
  expect((await call(me, 'POST', '/api/role/image/save', { item_id: id })).status).toBe(404);
  // Counting again proves that neither the refused deletion nor the refused save removed anything.
  expect((await list(other)).items).toHaveLength(5);
});

it('a row that refers to the object of another user gives no access to it', async () => {
  // The first segment of a storage key is the auth user id of its owner, so this object lies in
  // the folder of `other`.
  const key = `${other.session.user.id}/secret.png`;
  await call(other, 'POST', `/storage/v1/object/vault-images/${key}`, new Uint8Array([1, 2, 3]), 'image/png');
  // The row itself is valid and belongs to `me`; only its key points into the other folder.
  // Checking `user_id` alone would let it through.
  const row = { user_id: me.profileId, storage_key: key, content_hash: 'x' };
  const [{ id }] = await (await call(me, 'POST', '/rest/v1/vault_image_assets', row)).json();
  const proxy = `/api/mv-video/assets/vault-image-proxy?source_type=uploaded&image_id=${id}`;
  expect((await call(me, 'GET', proxy)).status).toBe(404);
  expect((await call(me, 'DELETE', `/api/role/image/uploaded/${id}`)).status).toBe(404);
  // The object must still be there: a deletion that trusted the row would have removed the file of
  // `other`.
  expect((await call(other, 'GET', `/storage/v1/object/vault-images/${key}`)).status).toBe(200);
});

it('a saved image uses capacity until it is deleted; one in use stays', async () => {
  const usedUnits = async () =>
    ((await (await call(me, 'GET', '/api/membership/me')).json()) as Reply).grid_used_units;
  // Newest first, so the pending image precedes a saved one.
  const [pending, saved] = (await list(me)).items;
  expect(
    (await (await call(me, 'POST', '/api/role/image/save', { item_id: pending.id })).json()) as Reply,
  ).toEqual({
    ok: true,
    image_url: pending.image_url,
    display_url: pending.image_url,
  });
  // Saving costs 40 units and deleting gives them back. The exact totals 40 and 0 also require
  // that the starter images of this account count for nothing.
  expect(await usedUnits()).toBe(40);
  expect((await call(me, 'DELETE', `/api/role/image/${pending.id}`)).status).toBe(200);
  expect(await usedUnits()).toBe(0);

  const { playlist }: Reply = await (
    await call(me, 'POST', '/api/role/playlist/create', { name: 'List' })
  ).json();
  // The query string makes the stored cover differ from the image's own URL, and the usage must be
  // found all the same.
  const cover_url = `${saved.image_url}?apikey=1`;
  expect((await call(me, 'PATCH', `/api/role/playlist/${playlist.id}`, { cover_url })).ok).toBe(true);
  const usages = await (await call(me, 'GET', `/api/role/image/generated/${saved.id}/usages`)).json();
  expect(usages).toEqual({ ok: true, usages: [{ module: 'playlist_cover' }], can_delete: false });
  // The refusal must agree with `can_delete: false` in the reply above.
  expect((await call(me, 'DELETE', `/api/role/image/${saved.id}`)).status).toBe(409);
});

it('lists where an image is used: by a song, an MV project or a saved canvas', async () => {
  const person = await world.createAccount();
  const post = async (path: string, body: object): Promise<Reply> =>
    (await call(person, 'POST', path, body)).json();
  const modulesOf = async (source: string, id: string) =>
    (
      (await (await call(person, 'GET', `/api/role/image/${source}/${id}/usages`)).json()) as Reply
    ).usages.map(({ module }: Reply) => module);
  const user_id = person.profileId;
  // Skips the first image, which is the pending one, and gives the next three a role each: song
  // cover, MV scene and unused.
  const [, cover, scene, unused] = (await list(person)).items;
  const asset = { user_id, storage_key: `${person.session.user.id}/a.png`, content_hash: 'a' };
  const [upload] = await post('/rest/v1/vault_image_assets', asset);
  const [group] = await post('/rest/v1/vault_image_groups', { user_id, name: 'Canvas' });
  await post('/rest/v1/vault_image_group_items', { group_id: group.id, image_asset_id: upload.id });
  // Inserted straight into the database, as this test needs a song only as something to put the
  // cover on.
  const song = await cloud.db.one(
    "insert into music_vault_items (user_id, title) values ($1, 'Song') returning id",
    [user_id],
  );
  await post('/api/role/music/cover', { song_id: song!.id, cover_url: cover.image_url, image_id: cover.id });
  // An MV draft refers to vault images as `vault:<source>:<id>` and not by URL, so the usage
  // search has to recognise this form too.
  const characterImages = [`vault:generated:${scene.id}`, `vault:uploaded:${upload.id}`].map((image_url) => ({
    image_url,
  }));
  // Selecting from `mv_projects` adds a branch to a project that the new account already has.
  // Without such a project nothing would be inserted, and the `mv_project` expectations below
  // would fail.
  await cloud.db.query(
    `insert into mv_branches (project_id, ordinal, script_id, script, draft)
      select id, 1, 'script_1', '{}', $2 from mv_projects where user_id = $1`,
    [user_id, JSON.stringify({ characterImages })],
  );

  expect(await modulesOf('generated', cover.id)).toEqual(['music_cover']);
  expect(await modulesOf('generated', scene.id)).toEqual(['mv_project']);
  expect(await modulesOf('generated', unused.id)).toEqual([]);
  // The upload is used twice, in the canvas group and in the draft, so both modules are expected,
  // in this order.
  expect(await modulesOf('uploaded', upload.id)).toEqual(['memo_canvas', 'mv_project']);
});

it('a pending image expires after a day', async () => {
  const person = await world.createAccount();
  const [{ id }] = (await list(person)).items;
  const image = await call(person, 'GET', `/api/role/image/${id}/download`);
  expect([image.status, image.headers.get('content-type')]).toEqual([200, 'image/png']);
  // 25 hours, one more than the day that a pending image lasts.
  await world.advanceClock(25 * 3_600_000);
  // Gets an access token issued after the jump, so that the next replies depend on the age of the
  // image and not on that of the session.
  const { access_token } = await (
    await fetch(`${world.origin}/auth/v1/token?grant_type=refresh_token`, {
      method: 'POST',
      headers: { ...world.headers, apikey: LOCAL_ANON_KEY, 'content-type': 'application/json' },
      body: JSON.stringify({ refresh_token: person.session.refresh_token }),
    })
  ).json();
  const later = { ...person, session: { ...person.session, access_token } };
  // 410 and not 404: the row still exists, but its image has expired. The list hides it, which
  // leaves four of five.
  expect((await call(later, 'GET', `/api/role/image/${id}/download`)).status).toBe(410);
  expect((await list(later)).items).toHaveLength(4);
});
