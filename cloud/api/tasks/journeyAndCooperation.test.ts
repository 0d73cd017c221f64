/*
 * Covers two features over HTTP, with some rows written directly to the database. The first test
 * does the journey's steps one by one and reads the progress after each; the second sends
 * cooperation applications and then looks at what was stored.
 */
import { afterAll, expect, it } from 'vitest';
import { openCloud } from '../../fixture';
import { addVaultSong } from '../../records/vaultSongs';

const cloud = await openCloud();
afterAll(() => cloud.close());

it('counts the journey’s steps up to the first one that the account has not done', async () => {
  const account = await cloud.world.createAccount();
  const { profileId } = account;
  const post = (path: string, body: object) => cloud.world.callAs(account, 'POST', `/api/role/${path}`, body);
  const stepsDone = async () =>
    (await cloud.world.callAs<{ current_task: number }>(account, 'GET', '/api/role/music-journey/progress'))
      .current_task;

  // The playlist is a later step, so making it first must not move the count while the steps
  // before it are open.
  await post('playlist/create', { name: '抢先一步' });
  expect(await stepsDone()).toBe(0);
  const song = {
    title: '夜航',
    audioUrl: '/a.wav',
    status: 'saved' as const,
    metadata: { duration_ms: 1000, cover_image: '/a.png' },
  };
  // The song comes with a cover image in its metadata, yet the count is only 1: the cover step
  // waits for the request to music/cover.
  const { id } = await addVaultSong(cloud.db, profileId, song, Date.now());
  expect(await stepsDone()).toBe(1);
  await post('music/cover', { song_id: id, cover_url: '/b.png', image_source_type: 'generated' });
  expect(await stepsDone()).toBe(2);
  // Without a song_id this is just a record, and that is enough for the step.
  await post('music-journey/beat-sync', {
    song_title: '夜航',
    lrc_text: '[00:01.00]啦',
    line_count: 1,
    source: 'journey',
  });
  expect(await stepsDone()).toBe(3);
  await post('music/publish', { item_id: id });
  // 999 plays are one short of the next step, so only the publication counts.
  await cloud.db.query('update music_library set play_count = 999 where publisher_id = $1', [profileId]);
  expect(await stepsDone()).toBe(4);
  await cloud.db.query('update music_library set play_count = 1000 where publisher_id = $1', [profileId]);
  // Jumps from 4 to 6, because reaching 1000 plays closes the gap before the playlist that was
  // made at the start.
  expect(await stepsDone()).toBe(6);
  await cloud.db.query(
    "insert into playlist_library (publisher_id, name, is_featured) values ($1, '精选', true)",
    [profileId],
  );
  expect(await stepsDone()).toBe(7);
});

it('stores an application once for its key, as it was last sent, and none that a bot sent', async () => {
  const plan = {
    role: '自我推荐',
    account: '阿岚',
    position: '',
    contact: 'a',
    name: '',
    goal: '',
    note: 'b',
    channels: ['抖音'],
    supports: ['额度'],
    flow: [],
  };
  const apply = async (key: string, changes = {}) => {
    const init = {
      method: 'POST',
      headers: { 'Idempotency-Key': key },
      body: JSON.stringify({ ...plan, ...changes }),
    };
    return (await cloud.request('/api/public/cooperation-applications', init)).json();
  };

  const first = await apply('one');
  // An equal answer means the same application number, even though the note has changed.
  expect(await apply('one', { note: 'edited' })).toEqual(first);
  expect(await apply('two', { website: 'spam' })).toEqual({ ok: true });
  expect(await apply('three', { contact: ' ' })).toMatchObject({ detail: '请填写联系方式' });
  // 201 characters are one more than a line may have.
  expect(await apply('four', { goal: '长'.repeat(201) })).toMatchObject({
    detail: '希望达成的目标最多 200 个字',
  });
  // A single row remains: the keys two, three and four stored nothing, and the stored plan has no
  // website field.
  expect(await cloud.db.query('select plan from cooperation_applications')).toEqual([
    { plan: { ...plan, note: 'edited' } },
  ]);
});
