import { Hono } from 'hono';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { Caller, Cloud, CloudEnv } from '../../contract';
import { HttpError } from '../../contract';
import { type DatabaseHandle, openDatabase } from '../../db';
import { LOCAL_ORIGIN } from '../../origin';
import { seedOnce } from '../../seed';
import { musicVault } from '../vault/musicVault';
import { works } from '../works/works';
import { musicCharts } from './musicCharts';
import { musicLibrary } from './musicLibrary';
import { playerQueues } from './playerQueues';
import { playlistLibrary } from './playlistLibrary';
import { playlists } from './playlists';
import { trialList } from './trialList';

// biome-ignore lint/suspicious/noExplicitAny: replies are read field by field.
type Reply = any;

const start = Date.now();
let db: DatabaseHandle;
let routes: Hono<CloudEnv>;
let now = start;
let caller: Caller;
let songs: { id: string; title: string }[];

beforeAll(async () => {
  db = await openDatabase();
  await seedOnce(db);
  songs = await db.query('select id, title from music_library order by title limit 3');
  routes = new Hono<CloudEnv>();
  routes.use(async (c, next) => {
    c.set('caller', caller);
    c.set('origin', 'http://app.localhost');
    c.set('now', now);
    await next();
  });
  routes.onError((error, c) => {
    if (!(error instanceof HttpError)) throw error;
    return c.json({ ok: false, detail: error.detail }, error.status);
  });
  const routeModules = [
    musicCharts,
    musicLibrary,
    musicVault,
    playerQueues,
    playlistLibrary,
    playlists,
    trialList,
    works,
  ];
  for (const addRoutes of routeModules) addRoutes(routes, { db } as unknown as Cloud);
});
afterAll(() => db.close());

async function newPerson(): Promise<Caller> {
  const made = await db.one<{ authUid: string; profileId: string }>(
    `with account as (insert into auth.users default values returning id)
      insert into user_profiles (auth_id, display_name) select id, '阿青' from account
      returning auth_id as "authUid", id as "profileId"`,
  );
  return { ...made!, email: null };
}
beforeEach(async () => {
  now = start;
  caller = await newPerson();
});

async function ask(method: string, path: string, body?: object): Promise<Reply> {
  const response = await routes.request(path, { method, body: body && JSON.stringify(body) });
  return { status: response.status, ...((await response.json()) as object) };
}

async function ownSong(title: string, status: 'saved' | 'pending', libraryId: string | null = null) {
  const metadata = { audio_url: 'http://a/saved.mp3', temp_url: 'http://a/new.mp3', genre: 'Pop' };
  const made = await db.one<{ id: string }>(
    `insert into music_vault_items (user_id, title, status, expires_at, library_id, metadata)
      values ($1, $2, $3, $4, $5, $6) returning id`,
    [caller.profileId, title, status, new Date(start + 3600_000), libraryId, JSON.stringify(metadata)],
  );
  return made!.id;
}

const likedList = async (): Promise<string> => (await ask('GET', '/api/role/playlist/list')).items[0].id;

it('keeps liked songs by any of their ids, and removes them completely', async () => {
  const liked = await likedList();
  expect(await likedList()).toBe(liked);
  const [published, other] = songs;
  const path = `/api/role/playlist/${liked}/songs`;
  const own = await ownSong('自己的歌', 'saved');
  const added = await ask('POST', path, { vault_item_ids: [published!.id, own] });
  expect(added.song_count).toBe(2);
  expect(added.songs).toMatchObject([
    { title: published!.title, library_id: published!.id, audio_url: expect.stringContaining('expires=') },
    { title: '自己的歌', vault_item_id: own, library_id: null, genre: 'Pop', publisher_name: '阿青' },
  ]);

  expect(await ask('POST', path, { vault_item_ids: [published!.id] })).toMatchObject({
    status: 409,
    detail: expect.stringContaining('已存在'),
  });
  expect((await ask('POST', path, { vault_item_ids: [published!.id, other!.id] })).song_count).toBe(3);
  const vault = () => ask('GET', '/api/role/music/list');
  expect((await vault()).total).toBe(3);
  for (const id of [published!.id, added.songs[1].vault_item_id, other!.id]) {
    expect((await ask('DELETE', `${path}/${id}`)).ok).toBe(true);
  }
  expect((await vault()).items.map((item: Reply) => item.title)).toEqual(['自己的歌']);
  expect((await ask('DELETE', `${path}/${own}`)).status).toBe(404);
});

it('lists new songs for a day and takes only saved ones into playlists', async () => {
  await ownSong('旧的', 'saved');
  const pending = await ownSong('新的', 'pending');
  const list = await ask('GET', '/api/role/music/list?page=1&page_size=1');
  expect(list).toMatchObject({ total: 2, has_more: true });
  const refused = await ask('POST', `/api/role/playlist/${await likedList()}/songs`, {
    vault_item_ids: [pending],
  });
  expect(refused).toMatchObject({ status: 409, detail: expect.stringContaining('未入库') });
  now += 2 * 3600_000;
  expect((await ask('GET', '/api/role/music/list')).items).toMatchObject([
    { title: '旧的', metadata: { status: 'saved' } },
  ]);
});

it('gives no access to private content of others', async () => {
  const own = await ownSong('我的', 'saved');
  const { playlist } = await ask('POST', '/api/role/playlist/create', { name: ' 夜 ' });
  expect(playlist).toMatchObject({ name: '夜', song_count: 0 });
  await ask('POST', '/api/role/player-queues/sync', { queues: [{ id: 'q/1', tracks: [{ id: 'a' }] }] });
  await ask('POST', '/api/role/trial/add', { track: { id: 'a' } });

  const owner = caller;
  caller = await newPerson();
  const path = `/api/role/playlist/${playlist.id}`;
  const statuses = [
    await ask('GET', path),
    await ask('PATCH', path, { name: 'x' }),
    await ask('DELETE', path),
    await ask('POST', `${path}/songs`, { vault_item_ids: [songs[0]!.id] }),
    await ask('POST', `${path}/publish`, {}),
    await ask('PATCH', `/api/role/music/${own}/title`, { title: 'x' }),
    await ask('POST', '/api/role/music/cover', { song_id: own, cover_url: '/x.png' }),
    await ask('POST', `/api/role/playlist/${await likedList()}/songs`, { vault_item_ids: [own] }),
    await ask('GET', `/api/desktop/music/playback/resolve?vault_item_id=${own}`),
  ].map(({ status }) => status);
  expect(statuses).toEqual(statuses.map(() => 404));
  expect((await ask('GET', '/api/role/player-queues/q%2F1')).queue).toBeNull();
  expect((await ask('GET', '/api/role/trial/list')).tracks).toEqual([]);

  caller = owner;
  expect((await ask('GET', path)).playlist.name).toBe('夜');
  expect((await ask('GET', '/api/role/player-queues/q%2F1')).queue.tracks).toEqual([{ id: 'a' }]);
});

it('hides a song together with its work, except from its publisher', async () => {
  const { id } = songs[1]!;
  const hide = (visibility: string) =>
    db.one<{ owner_id: string }>(
      "update profile_works set visibility = $2 where target_type = 'music_library' and target_id = $1 returning owner_id",
      [id, visibility],
    );
  const statusOf = async () => (await ask('GET', `/api/music-library/${id}`)).status;
  const inList = async () =>
    (await ask('GET', '/api/music-library/list?page_size=100')).data.some((song: Reply) => song.id === id);
  const keep = async () =>
    (await ask('POST', `/api/role/playlist/${await likedList()}/songs`, { vault_item_ids: [id] })).status;
  const owner = await hide('private');
  expect([await statusOf(), await inList(), await keep()]).toEqual([404, false, 404]);
  caller = { ...caller, profileId: owner!.owner_id };
  expect([await statusOf(), await inList(), await keep()]).toEqual([200, true, 200]);
  await hide('public');
});

it('removes a deleted song from the playlists of others', async () => {
  const publisher = await newPerson();
  const song = await db.one<{ id: string; work: string }>(
    `with song as (insert into music_library (publisher_id, title, duration_ms) values ($1, '退场', 1000) returning id)
      insert into profile_works (owner_id, work_type, title, source_id) select $1, 'music', '退场', id::text from song
      returning source_id as id, id as work`,
    [publisher.profileId],
  );
  const path = `/api/role/playlist/${await likedList()}`;
  await ask('POST', `${path}/songs`, { vault_item_ids: [song!.id] });
  const fan = caller;
  caller = publisher;
  expect((await ask('DELETE', `/api/profile-works/${song!.work}`)).status).toBe(200);
  caller = fan;
  expect((await ask('GET', path)).playlist.songs).toEqual([]);
  expect((await ask('GET', `/api/music-library/${song!.id}`)).status).toBe(404);
});

it('tells the player that AI made a song and where its mark begins, before and after publishing', async () => {
  const id = await ownSong('新歌', 'saved');
  const made = {
    module_source: 'ai_music_generation',
    file_ai_marker: { provider_marked: true, model: 'mureka-9' },
  };
  await db.query('update music_vault_items set metadata = metadata || $2 where id = $1', [
    id,
    JSON.stringify(made),
  ]);
  const added = await ask('POST', `/api/role/playlist/${await likedList()}/songs`, { vault_item_ids: [id] });
  expect(added.songs).toMatchObject([{ ai_content_kind: 'generated' }]);

  const playback = () => ask('GET', `/api/desktop/music/playback/resolve?vault_item_id=${id}`);
  const mark = { ai_file_marked: true, ai_skip_tail_seconds: 5 };
  expect(await playback()).toMatchObject(mark);
  const { library_id } = await ask('POST', '/api/role/music/publish', { item_id: id });
  expect(await playback()).toMatchObject({ ...mark, library_id });
});

it('renames a song and a playlist in the library with their works', async () => {
  const publisher = caller;
  const item_id = await ownSong('旧名', 'saved');
  const { library_id } = await ask('POST', '/api/role/music/publish', { item_id });
  const { playlist } = await ask('POST', '/api/role/playlist/create', { name: '旧名' });
  await ask('POST', `/api/role/playlist/${playlist.id}/songs`, { vault_item_ids: [item_id] });
  const { library_playlist_id } = await ask('POST', `/api/role/playlist/${playlist.id}/publish`, {});
  const fan = await newPerson();
  caller = fan;
  const liked = `/api/role/playlist/${await likedList()}`;
  await ask('POST', `${liked}/songs`, { vault_item_ids: [library_id] });

  caller = publisher;
  for (const { id } of (await ask('GET', '/api/profile-works/mine')).data) {
    await ask('PATCH', `/api/profile-works/${id}/manage`, { title: '新名', description: '新的介绍' });
  }
  caller = fan;
  expect((await ask('GET', `/api/playlist-library/${library_playlist_id}`)).data).toMatchObject({
    name: '新名',
    description: '新的介绍',
    songs: [{ title: '新名' }],
  });
  expect((await ask('GET', liked)).playlist.songs).toMatchObject([{ title: '新名' }]);
});

it('publishes a playlist whose songs are published, and updates it', async () => {
  const { playlist } = await ask('POST', '/api/role/playlist/create', { name: '路上' });
  const path = `/api/role/playlist/${playlist.id}`;
  expect((await ask('POST', `${path}/publish`, {})).status).toBe(422);
  const draft = await ownSong('草稿', 'saved');
  await ask('POST', `${path}/songs`, { vault_item_ids: [songs[0]!.id, draft] });
  expect((await ask('POST', `${path}/publish`, {})).detail).toContain('草稿');
  await ask('DELETE', `${path}/songs/${draft}`);

  const first = await ask('POST', `${path}/publish`, { title: '在路上', description: '慢慢走' });
  expect(first).toMatchObject({ song_count: 1, is_revision: false, revision_no: 1 });
  await ask('POST', `${path}/songs`, { vault_item_ids: [songs[1]!.id] });
  expect((await ask('GET', path)).playlist.published_status).toBe('pending_update');
  const second = await ask('POST', `${path}/publish`, {});
  expect(second).toMatchObject({
    library_playlist_id: first.library_playlist_id,
    is_revision: true,
    revision_no: 2,
  });

  caller = await newPerson();
  const library = `/api/playlist-library/${first.library_playlist_id}`;
  expect((await ask('GET', library)).data).toMatchObject({
    name: '路上',
    publisher_name: '阿青',
    songs: [{ music_id: songs[0]!.id }, { music_id: songs[1]!.id }],
  });
  expect(await ask('POST', `${library}/favorite`)).toMatchObject({ favorited: true, favorite_count: 1 });
  expect((await ask('GET', '/api/playlist-library/favorites')).data).toMatchObject([{ song_count: 2 }]);
  expect(await ask('POST', `${library}/favorite`)).toMatchObject({ favorited: false, favorite_count: 0 });
  const work = await db.one<{ id: string }>('select id from profile_works where source_id = $1', [
    first.library_playlist_id,
  ]);
  expect((await ask('GET', `/api/playlist-library/work-detail/${work!.id}`)).data.songs).toHaveLength(2);
});

it('creates audio URLs that expire after an hour', async () => {
  const id = songs[0]!.id;
  const found = await ask('GET', `/api/desktop/music/playback/resolve?library_id=${id}`);
  expect(found).toMatchObject({ library_id: id, vault_item_id: null, ai_file_marked: expect.any(Boolean) });
  const play = async () =>
    (await routes.request(new URL(found.audio_url).pathname + new URL(found.audio_url).search)).status;
  expect(await play()).toBe(302);
  expect((await routes.request(`/api/music-library/${id}/audio?expires=${now + 9e9}`)).status).toBe(403);
  now += 3601_000;
  expect(await play()).toBe(403);
});

it('ranks songs, playlists and works for their pages', async () => {
  const chart = (path: string) => ask('GET', `/api/music-charts/placement/${path}`);
  const types = async (path: string) => [
    ...new Set((await chart(path)).items.map((item: Reply) => item.item_type)),
  ];
  expect((await chart('music/hot_tracks')).total).toBeGreaterThan(30);
  expect(await types('music/weekly_tracks')).toEqual(['song']);
  expect(await types('music/featured_playlists')).toEqual(['playlist']);
  expect(await types('inspiration/mv_feed')).toEqual(['profile_work']);
  expect((await chart('music/constructor')).status).toBe(404);

  const id = songs[2]!.id;
  const before = (await ask('GET', `/api/music-library/${id}`)).data.like_count;
  expect((await ask('POST', `/api/music-library/${id}/like`, { liked: true })).like_count).toBe(before + 1);
  expect((await ask('POST', `/api/music-library/${id}/like`, { liked: true })).like_count).toBe(before + 1);
  expect((await ask('POST', `/api/music-library/${id}/like`, { liked: false })).like_count).toBe(before);
});

it('keeps one record of each song that was tried, the latest last', async () => {
  const add = (track: object) => ask('POST', '/api/role/trial/add', { track });
  await add({ id: 'v1', vaultItemId: 'v1', title: 'a' });
  await add({ id: 'l2', title: 'b' });
  await add({ id: 'l1', libraryId: 'l1', vaultItemId: 'v1', title: 'a2' });
  expect((await ask('GET', '/api/role/trial/list')).tracks.map((track: Reply) => track.title)).toEqual([
    'a2',
    'b',
  ]);
  await ask('DELETE', '/api/role/trial/l1');
  expect((await ask('GET', '/api/role/trial/list')).tracks).toHaveLength(1);

  const { id, title } = songs[0]!;
  const { cover_image_url: cover } = (await ask('GET', `/api/music-library/${id}`)).data;
  await add({ id, libraryId: id, title: 'its earlier title', coverImage: '/earlier.png' });
  expect((await ask('GET', '/api/role/trial/list')).tracks[1]).toEqual({
    id,
    libraryId: id,
    title,
    coverImage: cover,
    coverThumbnail: cover,
    audioUrl: expect.stringContaining('expires='),
    audioUrls: [],
    audioUrlExpiresAt: expect.any(String),
    authorizationMode: 'signed_url',
  });
});

it("keeps no URL in the list of tried songs by which somebody else's hidden song can be heard", async () => {
  const { id, title } = songs[1]!;
  const mine = await ownSong('我的', 'saved');
  const lasting = (trackId: string) => ({ id: trackId, vaultItemId: trackId, audioUrl: 'http://a/song.mp3' });
  await ask('POST', '/api/role/trial/add', { track: { ...lasting(id), title, libraryId: id } });
  await ask('POST', '/api/role/trial/add', { track: lasting(mine) });
  // A liked song has a copy in the vault, which doesn't make it the listener's own.
  await ask('POST', `/api/role/playlist/${await likedList()}/songs`, { vault_item_ids: [id] });
  const urls = async () =>
    (await ask('GET', '/api/role/trial/list')).tracks.map((track: Reply) => track.audioUrl);
  expect(await urls()).toEqual([expect.stringContaining(`${id}/audio?expires=`), 'http://a/song.mp3']);

  const setVisibility = (visibility: string) =>
    db.query('update profile_works set visibility = $2 where target_id = $1', [id, visibility]);
  await setVisibility('private');
  expect(await urls()).toEqual(['', 'http://a/song.mp3']);
  await setVisibility('public');
});

it("plays a hidden song only at its author's URLs", async () => {
  const song = (await db.one<{ id: string; author: string; work: string }>(
    `select target_id as id, owner_id as author, id as work from profile_works where target_type = 'music_library'
      and visibility = 'public' order by id limit 1`,
  ))!;
  const audioOf = async () => [
    (await ask('GET', `/api/music-library/${song.id}`)).data.audio_url,
    (await ask('GET', `/api/profile-works/${song.work}`)).data.media_url,
  ];
  const play = (urls: string[]) =>
    Promise.all(urls.map(async (url) => (await routes.request(url.replace(LOCAL_ORIGIN, ''))).status));
  const kept = await audioOf();
  expect(await play(kept)).toEqual([302, 302]);
  const listener = caller;
  caller = { ...caller, profileId: song.author };
  const [own] = await audioOf();
  caller = listener;
  await db.query("update profile_works set visibility = 'private' where id = $1", [song.work]);
  expect(await play(kept)).toEqual([404, 404]);
  expect(await play([`${kept[1]}?listener=${song.author}`])).toEqual([404]);
  expect(await play([own])).toEqual([302]);
  await db.query("update profile_works set visibility = 'public' where id = $1", [song.work]);
  expect(await play(kept)).toEqual([302, 302]);
});
