/*
 * Drives the song, library, MV and profile-work routes through requests to one cloud that stays
 * open for the whole run. Before each test a new account is created and its vault filled, so a
 * test can save, publish or delete items without disturbing the next one. The small helpers fetch
 * the vault lists anew on each call and therefore show the state left by the previous request.
 * Capacity is checked as a difference from a value read at the start of the test.
 */
import { afterAll, beforeEach, expect, it } from 'vitest';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';

interface Item {
  id: string;
  title: string;
  metadata: Record<string, unknown>;
}

const cloud = await openCloud();
let me: TestAccount;

afterAll(() => cloud.close());
beforeEach(async () => {
  me = await cloud.world.createAccount();
  await cloud.world.fillVault(me);
});

/**
 * The default for `as` is evaluated at each call, so it follows the account that beforeEach has
 * just assigned to `me`. Refusals come back as plain status numbers to compare.
 */
const statusOf = async (method: string, path: string, body?: object, as = me) =>
  (await cloud.request(path, { method, body: body && JSON.stringify(body) }, as)).status;
const list = async (path: string) => (await cloud.world.callAs<{ items: Item[] }>(me, 'GET', path)).items;
const songs = () => list('/api/role/music/list');
/**
 * The final `!` only satisfies the compiler: for a title that is not in the vault this resolves to
 * undefined, and callers that destructure the result throw.
 */
const song = async (title: string) => (await songs()).find((item) => item.title === title)!;
const mvs = () => list('/api/mv-video-generation/vault?category=mv_works');
const usedUnits = async () => (await cloud.world.membershipOf(me)).grid_used_units;

it('takes capacity once for a saved song, and frees it with songs and stem groups', async () => {
  const before = await usedUnits();
  // The metadata is read before saving because the saved song must carry this temp_url as its
  // audio_url.
  const { id, metadata } = await song('雨停之前');
  // The repeated save has to succeed as well, yet the units may rise by 100 in total, not by 200.
  for (const _ of [1, 2]) expect(await statusOf('POST', '/api/role/music/save', { item_id: id })).toBe(200);
  expect((await song('雨停之前')).metadata).toMatchObject({ status: 'saved', audio_url: metadata.temp_url });
  expect(await usedUnits()).toBe(before + 100);

  await statusOf('DELETE', `/api/role/music/${id}`);
  // Deleting the first song gives back the 100 units that it just took, which returns to `before`.
  // The drop to `before - 200` is therefore what this second song frees.
  await statusOf('DELETE', `/api/role/music/${(await song('海边的下午')).id}`);
  expect(await usedUnits()).toBe(before - 200);
  expect((await songs()).map(({ title }) => title)).toEqual(['写给夏天的信', '山谷回声', 'Northern Lights']);
});

it('publishes a saved song once, into the library', async () => {
  const publish = async (title: string) =>
    statusOf('POST', '/api/role/music/publish', { item_id: (await song(title)).id, description: '你好' });
  // The awaits inside the array run one after another, so the third call meets a song that the
  // second one has already published. The first 409 is for a song that has not been saved.
  expect([await publish('雨停之前'), await publish('山谷回声'), await publish('山谷回声')]).toEqual([
    409, 200, 409,
  ]);
  const { metadata } = await song('山谷回声');
  expect(metadata.published).toBe(true);
  expect(await statusOf('GET', `/api/music-library/${metadata.library_id}`)).toBe(200);
});

it('shows the new cover of a published song in the library and on its work', async () => {
  const { id } = await song('山谷回声');
  const cover_url = 'http://a/new.png';
  await statusOf('POST', '/api/role/music/publish', { item_id: id });
  await statusOf('POST', '/api/role/music/cover', { song_id: id, cover_url });

  const read = (path: string) => cloud.world.callAs(me, 'GET', path);
  // The song is read again after publishing, since its library_id has to come from the published
  // state.
  const { library_id } = (await song('山谷回声')).metadata;
  expect(await read(`/api/music-library/${library_id}`)).toMatchObject({
    data: { cover_image_url: cover_url },
  });
  expect(await read('/api/profile-works/mine')).toMatchObject({ data: [{ cover_url }] });
});

it('keeps an MV that a published work shows, and frees the capacity of another', async () => {
  const before = await usedUnits();
  const [shown, unused] = await mvs();
  await statusOf('POST', '/api/mv-video-generation/publish', { item_id: shown!.id, title: '夏天' });
  expect(await statusOf('DELETE', `/api/creative-vault/mv/${shown!.id}`)).toBe(409);
  expect(await statusOf('DELETE', `/api/creative-vault/mv/${unused!.id}`)).toBe(200);
  // Matching against an array also compares its length, so this proves that exactly one MV is
  // left.
  expect(await mvs()).toMatchObject([{ id: shown!.id, metadata: { published: true } }]);
  // The refused deletion must free nothing; the 300 units belong to the unused MV alone.
  expect(await usedUnits()).toBe(before - 300);
});

it('publishes an MV without its prompt and the picture that it was made from', async () => {
  const [mv] = await mvs();
  const details = {
    video_prompt: '雨夜',
    source_background_image_url: 'http://a/me.png',
    aspect_ratio: '16:9',
  };
  // Merges the details straight into the stored metadata with `||`, which keeps the other keys of
  // the item.
  await cloud.db.query('update mv_vault_items set metadata = metadata || $2 where id = $1', [
    mv!.id,
    JSON.stringify(details),
  ]);
  const publication = { item_id: mv!.id, title: '夏天' };
  const { profile_work_id: id } = await cloud.world.callAs<{ profile_work_id: string }>(
    me,
    'POST',
    '/api/mv-video-generation/publish',
    publication,
  );
  // A second account reads the work, because what the owner sees would not show what is kept from
  // others.
  const reader = await cloud.world.createAccount();
  const { data } = await cloud.world.callAs<{ data: Item }>(reader, 'GET', `/api/profile-works/${id}`);
  expect(data.metadata).toMatchObject({ aspect_ratio: '16:9' });
  // Searching the serialized response catches the prompt and the picture under whatever key they
  // might appear.
  expect(JSON.stringify(data)).not.toMatch(/雨夜|me\.png/);
  // The vault item must keep its details: leaving them out concerns the published copy, not the
  // source.
  expect((await mvs())[0]!.metadata).toMatchObject(details);
});

it('treats items of other accounts as missing', async () => {
  const other = await cloud.world.createAccount();
  const { id } = await song('雨停之前');
  const [mv] = await mvs();
  // The answer is 404 for each action, so another account can't learn from it that the item
  // exists.
  expect([
    await statusOf('POST', '/api/role/music/save', { item_id: id }, other),
    await statusOf('DELETE', `/api/role/music/${id}`, undefined, other),
    await statusOf('GET', `/api/creative-vault/mv/${mv!.id}/download`, undefined, other),
    await statusOf('DELETE', `/api/creative-vault/mv/${mv!.id}`, undefined, other),
  ]).toEqual([404, 404, 404, 404]);
});

it('refuses to save an expired song', async () => {
  const { id } = await song('雨停之前');
  const DAY_SECONDS = 24 * 3600;
  // The token is renewed after the lifetime is set and before the clock moves. Two days of
  // lifetime outlast the one-day step, so the refusal must concern the song and not the session.
  // This call takes seconds, advanceClock takes milliseconds.
  await cloud.world.shortenTokens(2 * DAY_SECONDS);
  const { session } = (await cloud.client().auth.refreshSession(me.session)).data;
  await cloud.world.advanceClock(DAY_SECONDS * 1000);
  const later = { ...me, session: { ...me.session, access_token: session!.access_token } };
  expect(await statusOf('POST', '/api/role/music/save', { item_id: id }, later)).toBe(410);
});
