import { afterAll, beforeAll, expect, it } from 'vitest';
import { openDatabase } from '../db';
import { type CloudFixture, openCloud } from '../fixture';
import { drawImage, ratioOf } from '../media/images';
import { LOCAL_ORIGIN } from '../origin';
import { ownsPath } from './rules';

type Person = Awaited<ReturnType<CloudFixture['person']>>;

let cloud: CloudFixture;
let owner: Person;
let other: Person;
beforeAll(async () => {
  cloud = await openCloud();
  [owner, other] = [await cloud.person(), await cloud.person()];
});
afterAll(() => cloud.close());

const image = () => new Blob(['0123456789'], { type: 'image/png' });
const uidOf = (person: Person) => person.account.session.user.id;
const bucketOf = (person: Person, bucket = 'vault-images') => person.client.storage.from(bucket);
const textOf = async (url: string) => (await cloud.request(url.replace(cloud.world.origin, ''))).text();

it('hides private objects from everybody else', async () => {
  const path = `${uidOf(owner)}/secret 1.png`;
  expect((await bucketOf(owner).upload(path, image())).error).toBeNull();

  const visitor = cloud.client().storage.from('vault-images');
  for (const bucket of [bucketOf(other), visitor]) {
    expect((await bucket.download(path)).error).not.toBeNull();
    expect((await bucket.createSignedUrl(path, 60)).error).not.toBeNull();
    expect((await bucket.remove([path])).data).toEqual([]);
    expect((await bucket.upload(`${uidOf(owner)}/foreign.png`, image())).error).not.toBeNull();
    expect((await bucket.upload(path, image(), { upsert: true })).error).not.toBeNull();
  }
  expect((await cloud.request(`/storage/v1/object/public/vault-images/${encodeURI(path)}`)).status).toBe(400);

  expect(await (await bucketOf(owner).download(path)).data?.text()).toBe('0123456789');
  expect((await bucketOf(owner).remove([path])).data).toHaveLength(1);
  expect((await bucketOf(owner).download(path)).error).not.toBeNull();
});

it('opens a private object by a signed URL until it expires', async () => {
  const path = `${uidOf(owner)}/night signed.png`;
  await bucketOf(owner).upload(path, image());
  await bucketOf(owner).upload(`${uidOf(owner)}/second.png`, image());
  const { data } = await bucketOf(owner).createSignedUrl(path, 60);
  expect(await textOf(data!.signedUrl)).toBe('0123456789');
  expect(await textOf(data!.signedUrl.replace('signed.png', 'second.png'))).toContain('InvalidJWT');
  await cloud.world.advanceClock(61_000);
  expect(await textOf(data!.signedUrl)).toContain('InvalidJWT');
});

it('serves public images to everybody, and never replaces one', async () => {
  const path = `${owner.account.profileId}/post.png`;
  const bucket = bucketOf(owner, 'post-images');
  await bucket.upload(path, image());
  expect((await bucket.upload(path, image())).error).toMatchObject({ statusCode: '409' });

  const reply = await cloud.request(`/storage/v1/object/public/post-images/${path}?apikey=x`, {
    headers: { range: 'bytes=2-4', origin: 'http://localhost:1' },
  });
  expect([reply.status, await reply.text()]).toEqual([206, '234']);
  expect(Object.fromEntries(reply.headers)).toMatchObject({
    'content-type': 'image/png',
    'content-range': 'bytes 2-4/10',
    'access-control-allow-origin': '*',
  });
});

it('resizes images, and without a height cuts a strip out of them', async () => {
  const bucket = bucketOf(owner, 'post-images');
  const folder = uidOf(owner);
  const { buffer } = drawImage('sea', { width: 400, height: 300 }, 'png');
  await bucket.upload(`${folder}/sea.png`, new Blob([buffer], { type: 'image/png' }));
  await bucket.upload(`${folder}/broken.png`, image());
  const drawing = '<!--ftyp--><svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';
  await bucket.upload(`${folder}/drawing.png`, new Blob([drawing], { type: 'image/png' }));
  const render = (query: string) =>
    cloud.request(`/storage/v1/render/image/public/post-images/${folder}/${query}`);
  const ratio = async (query: string) => ratioOf(new Uint8Array(await (await render(query)).arrayBuffer()));
  expect(await ratio('sea.png?width=100&resize=contain')).toBe('100:75');
  expect(await ratio('sea.png?width=100&resize=cover')).toBe('100:300');
  expect((await render('broken.png?width=100')).status).toBe(400);
  expect((await render('drawing.png?width=100')).status).toBe(400);
});

it.each([
  ['a file that is too large', 'vault-images', 'large.png', 21 * 1024 * 1024, '413'],
  ['an unknown bucket', 'constructor', 'a.png', 1, '404'],
  ['a name with other characters than Latin ones', 'vault-images', '1.动图', 1, '400'],
])('refuses %s with its status in the body only', async (_case, bucket, name, bytes, statusCode) => {
  const upload = bucketOf(owner, bucket).upload(`${uidOf(owner)}/${name}`, new Blob([new Uint8Array(bytes)]));
  expect((await upload).error).toMatchObject({ status: 400, statusCode });
});

it('accepts images of a circle only from its creator', async () => {
  const db = await openDatabase();
  const circle = await db.one<{ id: string; creator: string }>(
    `with account as (insert into auth.users default values returning id),
        profile as (insert into user_profiles (auth_id) select id from account returning id)
      insert into circles (creator_id, name) select id, '夜航' from profile returning id, creator_id as creator`,
  );
  const owns = (profileId: string, path: string) =>
    ownsPath(db, { authUid: 'some-account', email: null, profileId }, path);
  const avatar = `circles/${circle!.id}/avatar-1.png`;
  expect(await owns(circle!.creator, avatar)).toBe(true);
  expect(await owns(crypto.randomUUID(), avatar)).toBe(false);
  expect(await owns(circle!.creator, `circles/${crypto.randomUUID()}/avatar-1.png`)).toBe(false);
  await db.close();
});

it('removes the images of a circle when it is dissolved, and no others', async () => {
  const circles = await cloud.db.query<{ id: string }>(
    "insert into circles (creator_id, name) values ($1, 'Choir'), ($1, 'Band') returning id",
    [owner.account.profileId],
  );
  const [dissolved, kept] = circles.map(({ id }) => `circles/${id}/avatar-1.png`);
  for (const path of [kept!, dissolved!])
    expect((await bucketOf(owner, 'post-images').upload(path, image())).error).toBeNull();
  expect((await owner.client.rpc('dissolve_circle', { p_circle_id: circles[0]!.id })).error).toBeNull();
  const stored = () => cloud.db.query("select name from storage.objects where starts_with(name, 'circles/')");
  await expect.poll(stored).toEqual([{ name: kept }]);
});

it('returns a stored JSON file byte for byte', async () => {
  const path = `${uidOf(owner)}/notes.json`;
  const body = Buffer.from(`\uFEFF{"link": "${LOCAL_ORIGIN}/media"}`);
  await cloud.db.query(
    "insert into storage.objects (bucket_id, name, content_type, bytes) values ('uploads', $1, 'application/json', $2)",
    [path, body],
  );
  const stored = await cloud.request(`/storage/v1/object/public/uploads/${path}`);
  expect(Buffer.from(await stored.arrayBuffer())).toEqual(body);
});
