/*
 * Follows published items across routes: images and the works that show them, the price of timed
 * lyrics, and a title shared by a work and its vault song. One cloud and one account serve the
 * file, and the tests that need songs fill the vault themselves. The renaming test creates its own
 * account so that its list of works starts empty.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { TestAccount } from '../../controls/client';
import { type CloudFixture, openCloud } from '../../fixture';
import { unitPoints } from '../../records/prices';

let cloud: CloudFixture;
let me: TestAccount;

/**
 * The status is added after the body is spread, so it replaces a field of the same name in the
 * reply. Replies have to be JSON, or the call rejects.
 */
async function call(method: string, path: string, body?: object, as = me) {
  const init = {
    method,
    headers: { 'content-type': 'application/json' },
    body: body && JSON.stringify(body),
  };
  const reply = await cloud.request(path, init, as);
  return { ...(await reply.json()), status: reply.status };
}

beforeAll(async () => {
  cloud = await openCloud();
  me = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

it('publishes saved images, each cover only once, and keeps them until the work is removed', async () => {
  const rows = await cloud.db.query<{ id: string }>(
    'select id from generated_images where user_id = $1 order by status',
    [me.profileId],
  );
  // Relies on the order by status to put the image that is not saved yet before the two saved
  // ones.
  const [pending, cover, second] = rows.map(({ id }) => id);
  // The cover is sent twice, as item_id and as the first list entry, and has to count as one
  // image.
  const publish = (ids: unknown[], as = me) =>
    call('POST', '/api/role/image/publish', { item_id: ids[0], image_item_ids: ids, title: '夜' }, as);

  expect((await publish([cover], await cloud.world.createAccount())).status).toBe(404);
  expect((await publish([cover, pending])).status).toBe(409);
  // This succeeds only if the two refused attempts above left the cover unmarked.
  const { profile_work_id: workId } = await publish([cover, second]);
  expect((await publish([cover])).status).toBe(409);
  // The second image is not a cover, but a work shows it, so it can't be deleted either.
  expect((await call('DELETE', `/api/role/image/${second}`)).status).toBe(409);

  await call('DELETE', `/api/profile-works/${workId}`);
  // Removing the work must also clear the mark on the cover, or this would be another 409.
  expect((await publish([cover])).status).toBe(200);
});

it('charges once for timing the lyrics of a published song', async () => {
  await cloud.world.fillVault(me);
  const song = await cloud.db.one<{ id: string }>(
    `update music_vault_items set metadata = metadata || '{"lyrics": "风说收到"}'
      where user_id = $1 and title = '山谷回声' returning id`,
    [me.profileId],
  );
  const balance = async () =>
    (await cloud.db.one<{ points: number }>(
      'select points_balance as points from membership_accounts where profile_id = $1',
      [me.profileId],
    ))!.points;
  // The balance covers exactly one timing, so ending at 0 shows that the repeated order was not
  // charged again.
  await cloud.db.query('update membership_accounts set points_balance = $2 where profile_id = $1', [
    me.profileId,
    unitPoints['music.lyrics.timestamp'],
  ]);

  const order = { item_id: song!.id, auto_recognize_lyrics: true, client_request_id: 'order' };
  const { library_id } = await call('POST', '/api/role/music/publish', order);
  // With the same client_request_id the second call is a repeat of the first: it returns the same
  // library entry instead of a conflict.
  expect(await call('POST', '/api/role/music/publish', order)).toMatchObject({ status: 200, library_id });
  const { data } = await call('GET', '/api/profile-works/mine');
  // The lyrics were stored without times; the prefix means that the line starts at 0 minutes and
  // 3.84 seconds.
  expect(data.find((work: { title: string }) => work.title === '山谷回声').metadata.lyrics).toBe(
    '[00:03.84]风说收到',
  );
  expect(await balance()).toBe(0);
});

it('renames a published song in the vault along with its work', async () => {
  const artist = await cloud.world.createAccount();
  await cloud.world.fillVault(artist);
  const songs = async () =>
    (await call('GET', '/api/role/music/list', undefined, artist)).items as { id: string; title: string }[];
  const { id } = (await songs()).find(({ title }) => title === '山谷回声')!;
  await call('POST', '/api/role/music/publish', { item_id: id }, artist);
  const { data } = await call('GET', '/api/profile-works/mine', undefined, artist);
  // The artist has published one song, so data[0] is its work. The change is sent to the work's id
  // and must reach the vault item, which has its own id.
  await call('PATCH', `/api/profile-works/${data[0].id}/manage`, { title: '回声' }, artist);
  expect(await songs()).toContainEqual(expect.objectContaining({ id, title: '回声' }));
});
