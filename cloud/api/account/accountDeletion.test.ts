import { afterAll, expect, it } from 'vitest';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { clipPosterUrl, imageUrl } from '../../media/urls';
import { LOCAL_ORIGIN } from '../../origin';
import { eraseAccountData, previewErasure } from '../../records/accountData';
import { people } from '../../seed/people';

const cloud = await openCloud();
afterAll(() => cloud.close());

async function call(account: TestAccount, step: string, body?: object) {
  const init = body && { method: 'POST', body: JSON.stringify(body) };
  const reply = await cloud.request(`/api/account-deletion/${step}`, init, account);
  return { status: reply.status, ...(await reply.json()) };
}

const grantOf = async (account: TestAccount) => ({
  deletion_grant: (await call(account, 'verify-password', { password: account.password })).deletion_grant,
});

const column = async (sql: string, ...params: unknown[]) =>
  (await cloud.db.query(sql, params)).flatMap((row) => Object.values(row));

it('keeps public content under an anonymous author, and removes the rest, also from unlisted tables', async () => {
  const account = await cloud.world.createAccount({ displayName: 'Mei' });
  const { profileId, session } = account;
  await cloud.world.fillVault(account);
  await cloud.db.query('create table postcards (sender uuid references user_profiles on delete cascade)');
  await cloud.db.query('insert into postcards values ($1)', [profileId]);
  await cloud.db.query("update user_profiles set bio = 'hello', birth_year = 1990 where id = $1", [
    profileId,
  ]);
  for (const visibility of ['public', 'private']) {
    await cloud.db.query(
      `insert into profile_works (owner_id, work_type, title, visibility, media_url)
        values ($1, 'image', $2::text, $2::text, 
          'https://files.invalid/uploads/' || $2::text || '.png?reference=me%2F' || $2::text || '.png')`,
      [profileId, visibility],
    );
    await cloud.db.query(
      `insert into storage.objects (bucket_id, name, owner, content_type, bytes)
        values ('uploads', $1, $3, 'image/png', ''), ('media-sources', $2, $3, 'image/png', '')`,
      [`${visibility}.png`, `me/${visibility}.png`, session.user.id],
    );
  }

  // A public work shows one of two music videos.
  const films = await cloud.db.query<{ id: string }>(
    "insert into films (user_id, montage) values ($1, '{}'), ($1, '{}') returning id",
    [profileId],
  );
  await cloud.db.query(
    "update profile_works set media_url = media_url || $2 where owner_id = $1 and title = 'public'",
    [profileId, `#${films[0]!.id}`],
  );

  const { data: preview } = await call(account, 'preview');
  expect(preview.retained.profile_works).toBeGreaterThan(0);
  expect(preview.deleted).toMatchObject({ profile_works: 1, postcards: 1 });
  expect((await call(account, 'submit', await grantOf(account))).status).toBe(200);

  const works = await column('select title from profile_works where owner_id = $1', profileId);
  expect(works).toContain('public');
  expect(works).toHaveLength(preview.retained.profile_works);
  expect(await column('select * from postcards')).toEqual([]);
  expect(await column('select id from films')).toEqual([films[0]!.id]);
  expect(await column('select id from music_vault_items where user_id = $1', profileId)).toEqual([]);
  const files = "select name from storage.objects where name ~ '^(me/)?(public|private).png' order by name";
  expect(await column(files)).toEqual(['me/public.png', 'public.png']);
  expect(
    await column('select display_name, bio, birth_year from user_profiles where id = $1', profileId),
  ).toEqual(['已注销用户', null, null]);
  expect((await call(account, 'preview')).status).toBe(401);
  const { error } = await cloud
    .client()
    .auth.signInWithPassword({ email: account.email!, password: account.password });
  expect(error?.code).toBe('invalid_credentials');
  const held = await cloud.client().auth.getUser(account.session.access_token);
  expect(held.error?.code).toBe('user_not_found');
});

it('keeps the photos that published works are made from, and no others', async () => {
  const account = await cloud.world.createAccount();
  const photos = ['clip', 'cover', 'private'].map((name) => `${account.session.user.id}/${name}`);
  const urls = photos.map((name) => {
    const photo = `${LOCAL_ORIGIN}/storage/v1/object/media-sources/${name}`;
    return clipPosterUrl('shot', '16:9', [[imageUrl('sea', '1:1', '', photo), 5]]);
  });
  const add = async (visibility: string, url: string) => {
    const [work] = await cloud.db.query<{ id: string }>(
      `insert into profile_works (owner_id, work_type, title, visibility, cover_url)
        values ($1, 'mv', 'MV', $2, $3) returning id`,
      [account.profileId, visibility, url],
    );
    return work!.id;
  };
  for (const name of photos)
    await cloud.db.query(
      "insert into storage.objects (bucket_id, name, owner, content_type, bytes) values ('media-sources', $1, $2, 'image/png', '')",
      [name, account.session.user.id],
    );
  await add('private', urls[2]!);
  const withCover = await add('private', urls[1]!);
  const { data } = await cloud.world.callAs<{ data: { id: string; cover_url: string }[] }>(
    account,
    'GET',
    '/api/profile-works/mine',
  );
  // The app sends back the URL that it was given, for example as a cover.
  await add('public', data.find((work) => work.id === withCover)!.cover_url);
  await add('public', urls[0]!);

  expect((await call(account, 'submit', await grantOf(account))).status).toBe(200);
  expect(await column('select name from storage.objects where name = any($1) order by name', photos)).toEqual(
    photos.slice(0, 2),
  );
});

it('deletes nothing that the preview lists as retained, even for a busy member', async () => {
  const { id: profileId, authId: authUid } = people[0]!;
  const { profileId: heir } = await cloud.world.createAccount();
  await cloud.db.query('update circles set creator_id = $2 where creator_id = $1', [profileId, heir]);
  const owner = { profileId, authUid, email: null };
  const { retained, deleted } = await previewErasure(cloud.db, owner, () => []);
  expect(Object.keys(retained)).toEqual(expect.arrayContaining(['music_library', 'user_posts']));
  expect(Object.keys(deleted)).toEqual(expect.arrayContaining(['circle_members', 'mv_projects']));

  await cloud.db.transaction((rows) => eraseAccountData(rows, owner, () => []));

  expect(await previewErasure(cloud.db, owner, () => [])).toEqual({ retained, deleted: {} });
});

it('deletes nothing for a foreign, spent or expired grant, or for the leader of a circle', async () => {
  const [account, other] = await Promise.all([cloud.world.createAccount(), cloud.world.createAccount()]);
  const refusal = async (grant: object) => (await call(account, 'submit', grant)).detail.code;
  await cloud.db.query("insert into circles (creator_id, name) values ($1, 'Night owls')", [
    account.profileId,
  ]);
  const before = await call(account, 'preview');
  expect(before.data.blockers.circles).toBe(1);

  expect(await refusal(await grantOf(other))).toBe('invalid_deletion_grant');
  const grant = await grantOf(account);
  expect(await refusal(grant)).toBe('circle_transfer_required');
  expect(await refusal(grant)).toBe('invalid_deletion_grant');
  const late = await grantOf(account);
  await cloud.world.advanceClock(6 * 60_000);
  expect(await refusal(late)).toBe('invalid_deletion_grant');
  expect(await call(account, 'preview')).toEqual(before);
});

it('locks out password guesses for a quarter of an hour', async () => {
  const account = await cloud.world.createAccount();
  const verify = (password: string) => call(account, 'verify-password', { password });
  for (let guess = 0; guess < 5; guess++) {
    expect(await verify('wrong')).toMatchObject({ status: 403, detail: { code: 'invalid_password' } });
  }
  expect((await verify(account.password)).detail.code).toBe('password_attempts_exceeded');
  await cloud.world.advanceClock(15 * 60_000);
  expect((await verify(account.password)).status).toBe(200);
});
