import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { tuneSeedOf } from '../../media/tunes/style';
import { unitPoints } from '../../records/prices';

const JOBS = '/api/role/music/jobs';
const DIRECTION = '夏天傍晚在海边散步的歌';

const cloud = await openCloud();
let account: TestAccount;
beforeEach(async () => {
  // Then only the world's clock advances the jobs.
  vi.useFakeTimers({ toFake: ['Date'] });
  account = await cloud.world.createAccount();
});
afterEach(() => vi.useRealTimers());
afterAll(() => cloud.close());

const call = async (method: string, path: string, body?: object, as = account) =>
  (await cloud.world.callAs<{ job: MusicJob }>(as, method, JOBS + path, body)).job;

const submitSong = (params: object = {}, body: object = {}) =>
  call('POST', '', {
    role_id: 'music_composer_lyric',
    client_request_id: crypto.randomUUID(),
    music_params: { music_model: 'music-2.6', music_inspiration: DIRECTION, ...params },
    ...body,
  });

async function readAfter(seconds: number, { id }: MusicJob): Promise<MusicJob> {
  await cloud.world.advanceClock(seconds * 1000);
  return call('GET', `/${id}`);
}

async function balance() {
  const me = await cloud.world.callAs<{
    points_balance: number;
    music_generation_quota: { available: number };
  }>(account, 'GET', '/api/membership/me');
  return { points: me.points_balance, freeUses: me.music_generation_quota.available };
}

const vault = async () =>
  (await cloud.world.callAs<{ items: object[] }>(account, 'GET', '/api/role/music/list')).items;

it('takes a song through its states and leaves it in the vault as a temporary item', async () => {
  const params = { music_genre: 'Pop', music_sub_genre: 'Folk', music_duration: '0:30' };
  const job = await submitSong(params, { client_request_id: 'first' });
  const states = [job, await readAfter(2, job), await readAfter(4, job), await readAfter(1, job)];
  expect(states.map(({ status }) => status)).toEqual(['queued', 'running', 'reconciling', 'succeeded']);

  const song = states[3]!;
  expect(song.duration_ms).toBe(30_000);
  expect((await fetch(song.audio_url!)).headers.get('content-type')).toContain('audio/');
  expect(await vault()).toMatchObject([
    {
      id: song.vault_item_id,
      title: song.song_title,
      metadata: {
        status: 'pending',
        temp_url: song.audio_url,
        client_request_id: 'first',
        role_id: 'music_composer_lyric',
        genre: 'Pop / Folk',
        lyrics: expect.stringContaining('夏天傍晚在海边散步'),
        cover_image: expect.stringContaining(job.id),
      },
    },
  ]);
});

it('sings no generated lyrics if the request wants no voice, but those that the user has edited', async () => {
  const prompt = '海边的钢琴曲，不要人声';
  const { lyrics } = await readAfter(3, await call('POST', '/lyrics', { prompt }));
  const songWith = async (music_lyrics: string) => {
    await readAfter(10, await submitSong({ music_inspiration: prompt, music_lyrics }));
    const [song] = (await vault()) as { metadata: object }[];
    return song!.metadata;
  };
  expect(await songWith(lyrics!)).toMatchObject({ lyrics: '', is_instrumental: true });
  const edited = `${lyrics}\n海浪`;
  expect(await songWith(edited)).toMatchObject({ lyrics: edited, is_instrumental: false });
});

it('covers a song of the library with its melody and words', async () => {
  const song = await cloud.db.one<{ id: string; audio_url: string }>(
    "select id, audio_url from music_library where lyrics like '[0%' limit 1",
  );
  const copy = await cloud.db.one<{ id: string }>(
    'insert into music_vault_items (user_id, title, library_id, auto_saved) values ($1, $2, $3, true) returning id',
    [account.profileId, '', song!.id],
  );
  const { data } = await cloud.world.callAs<{ data: { audio_url: string; lyrics: string } }>(
    account,
    'GET',
    `/api/music-library/${song!.id}`,
  );
  const job = await submitSong(
    { music_model: 'music-cover', music_inspiration: '改成热血的摇滚风格', refer_voice_url: data.audio_url },
    { role_id: 'music_composer_cover', source_vault_item_id: copy!.id },
  );
  const cover = await readAfter(10, job);
  expect(cover.audio_url).toContain(`-of-${tuneSeedOf(song!.audio_url)}/`);
  // The times of the original don't fit the tempo of the cover.
  expect(cover.lyrics).toBe(data.lyrics.replaceAll(/\[\d.*?\]/g, ''));
});

it('covers an instrumental without a voice', async () => {
  const piano = await readAfter(10, await submitSong({}, { role_id: 'music_composer_instrumental' }));
  const request = {
    music_model: 'music-cover',
    music_inspiration: '改成热血的摇滚风格',
    refer_voice_url: piano.audio_url,
  };
  const source = { role_id: 'music_composer_cover', source_vault_item_id: piano.vault_item_id };
  const cover = await readAfter(10, await submitSong(request, source));
  expect(cover.lyrics).toBe('');
  expect(cover.audio_url).not.toMatch(/voice.*-of-/);
});

it('shows another motif on the cover of each song of an order', async () => {
  for (let count = 0; count < 3; count++) await submitSong({ music_inspiration: '冬天写给朋友的一封信' });
  await cloud.world.advanceClock(7000);
  const songs = (await vault()) as { metadata: { cover_image: string } }[];
  const motifs = songs.map(({ metadata }) => /covers\/([a-z-]+)-/.exec(metadata.cover_image)![1]);
  expect(new Set(motifs).size).toBe(3);
  expect(motifs).toContainEqual(expect.stringMatching(/^letter/));
  expect(motifs).toContainEqual(expect.stringMatching(/^couple/));
});

it.each([
  ['music-2.6', { points: 1000, freeUses: 2 }],
  ['mureka-9', { points: 980, freeUses: 3 }],
])('charges a %s song once, and refunds it on cancel and on failure', async (music_model, charged) => {
  const before = await balance();
  const job = await submitSong({ music_model }, { client_request_id: 'same' });
  expect((await submitSong({ music_model }, { client_request_id: 'same' })).id).toBe(job.id);
  expect(await balance()).toEqual(charged);

  expect((await call('POST', `/${job.id}/cancel`, {})).status).toBe('cancelled');
  await call('POST', `/${job.id}/cancel`, {});
  expect(await balance()).toEqual(before);

  const failing = await submitSong({ music_model, music_inspiration: `${DIRECTION} #fail` });
  expect((await readAfter(6, failing)).status).toBe('retry_wait');
  expect(await readAfter(1, failing)).toMatchObject({ status: 'failed', error_message: expect.any(String) });
  expect([await balance(), await vault()]).toEqual([before, []]);
});

it('hides a job from other accounts', async () => {
  const { id } = await submitSong();
  const stranger = await cloud.world.createAccount();
  await expect(call('GET', `/${id}`, undefined, stranger)).rejects.toThrow('404');
  await expect(call('POST', `/${id}/cancel`, {}, stranger)).rejects.toThrow('404');
});

it('refuses invalid songs and disabled tools free of charge', async () => {
  const before = await balance();
  await expect(submitSong({ music_inspiration: '' })).rejects.toThrow('422');
  await expect(submitSong({ music_model: 'yinchao-v4.0', music_lyrics: '啦'.repeat(3001) })).rejects.toThrow(
    '422',
  );
  await cloud.world.setCapability('m3_bgm', 'manually_disabled');
  const instrumental = submitSong({ music_model: 'mureka-9' }, { role_id: 'music_composer_instrumental' });
  await expect(instrumental).rejects.toThrow('503');
  expect(await balance()).toEqual(before);
});

it('writes lyrics in the language and length asked for, at the price of their version', async () => {
  const write = async (body: object) => (await readAfter(2, await call('POST', '/lyrics', body))).lyrics;
  const short = await write({ prompt: 'a rainy day', music_vocal_lang: 'en', duration: '0:40' });
  expect(short).toContain('A rainy day');
  expect(short).not.toContain('[Verse 2]');
  expect(await write({ prompt: DIRECTION, music_vocal_lang: 'jp', version: 'v2' })).toMatch(
    /\[Bridge]\n.*[ぁ-ん]/,
  );
  expect((await balance()).points).toBe(996);
});

it('gives a newcomer enough points to try every tool', async () => {
  const everyToolOnce = Object.values(unitPoints).reduce((sum: number, points) => sum + points, 0);
  expect((await balance()).points).toBeGreaterThan(everyToolOnce);
});
